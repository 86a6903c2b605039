#pragma once

#include "platform/forms/Messages.h"

#include <QPointer>
#include <QString>
#include <QWidget>
#include <memory>

class QFrame;
class QLabel;
class QProgressBar;

// Tells what a long command is doing, in front of everything, until it goes out of sight with its block. Clicks and
// keys wait until then: nobody closes the window that is worked in, or starts the command twice.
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
    StatementRunning FInputWaits;
    std::unique_ptr<QFrame> FWindow;
    QLabel *FText;
    QProgressBar *FBar;
    QPointer<QWidget> FBelow; // what is worked in, before and after
};
