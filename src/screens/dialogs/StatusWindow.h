#pragma once

#include <QPointer>
#include <QString>
#include <QWidget>
#include <memory>

class QFrame;
class QLabel;
class QProgressBar;

// Tells what a long command is doing, in front of everything, until it goes out of sight with its block:
//
//     StatusWindow status("Security Settings", "Gathering Information");
class StatusWindow
{
public:
    StatusWindow(const QString &title, const QString &text, int steps = 0); // with steps also how far it is
    ~StatusWindow();
    StatusWindow(const StatusWindow &) = delete;
    StatusWindow &operator=(const StatusWindow &) = delete;

    void SetText(const QString &text);
    void Step(); // one more is done

private:
    std::unique_ptr<QFrame> FWindow;
    QLabel *FText;
    QProgressBar *FBar;
    QPointer<QWidget> FBelow; // what is worked in, before and after
};
