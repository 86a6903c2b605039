#pragma once
#include <QTimer>
#include <functional>

// A timer of a form. While a statement runs or a transaction is open its event waits.
class TTimer : public QObject
{
public:
    explicit TTimer(QObject *parent = nullptr);
    void SetInterval(int milliseconds) { FTimer.setInterval(milliseconds); }
    void SetEnabled(bool on) { on ? FTimer.start() : FTimer.stop(); }
    bool Enabled() const { return FTimer.isActive(); }

    std::function<void()> OnTimer;

private:
    QTimer FTimer;
    bool FBusy = false;
};
