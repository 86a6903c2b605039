#pragma once

#include <QStatusBar>
#include <array>

class QLabel;

// The status bar at the foot of a screen: a message and the three key lights.
class TJexStatusBar : public QStatusBar
{
public:
    explicit TJexStatusBar(QWidget *parent = nullptr);

    static constexpr int MessagePanel = 0;
    void SetText(const QString &text, int panel = MessagePanel);
    QString Text(int panel = MessagePanel) const;
    void ShowHint(const QString &hint); // of the field that has the focus; stands behind the message
    void CheckKeyToggle();              // CAPS, NUM and SCRL as the keys are
    QSize minimumSizeHint() const override;

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    void ShowMessage();
    QString FMessage, FHint;
    std::array<QLabel *, 4> FPanels;
};
