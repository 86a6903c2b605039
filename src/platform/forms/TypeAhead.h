#pragma once
#include <QElapsedTimer>
#include <QKeyEvent>
#include <QObject>
#include <QPointer>
#include <deque>
#include <memory>

class QEventLoop;
class QWidget;
class QWindow;

// Between two windows nobody has the focus, and what is typed is lost, until the window manager has chosen the next
// one. It needn't choose if the next window has the focus before one goes.
void PassFocus(const QWidget &closing, const QWindow *next);

// Qt drops what is typed below a modal window. Until the window has the focus, keys stay in the window system's queue.
void AwaitFocus(const QWidget &window, QEventLoop &loop);

// Who types one record after another doesn't wait for the windows. Keys that come while a form closes, or before the
// next one has the focus, are kept and reach it in order, one at a time: each may close or open a window again. So are
// those behind a key that may open one: Qt drops what was addressed to the window below.
//
// Clicks and composed letters wait behind such keys.
//
// A message ends what was typed ahead. It wants to be read, and what follows was meant for another record.
class TypeAhead : public QObject
{
public:
    static void Install();
    static void ModalClosed(quint64 shownIn); // the handler that showed it
    static void WindowClosed();               // another one
    static void Opened(const QWidget &window);

    bool eventFilter(QObject *receiver, QEvent *event) override;

private:
    bool HasToWait(const QKeyEvent &key, const QWindow &typedInto);
    bool IsBehindKeys();
    void Deliver(const QKeyEvent &key);
    QString TextOf(const QKeyEvent &key);
    bool MayGoOn();
    bool AwaitsFocus();
    bool ClosedTheLast(const QKeyEvent &key) const;
    void GoOnSoon();
    void GoOn();
    void Delivers(const QKeyEvent &key);

    struct Input {
        QPointer<QWindow> Clicked; // none for what is typed: it goes to the focus
        std::unique_ptr<QEvent> Event;
    };
    std::deque<Input> FInput;
    int FLastKey = 0, FAnnounced = 0; // the press that follows is kept already
    quint64 FLastTime = 0;
    quint64 FClosed = 0;     // what has been closed since the last key; 0: nothing
    bool FHasOpened = false; // since the last key: a list closes when it opens its record
    bool FGoesOn = false;
    int FAccent = 0;                 // the key that has been typed for the next letter
    bool FDelivers = false;          // a click or composed letter that has waited
    QPointer<const QWidget> FOpened; // until it has the focus
    QElapsedTimer FSinceOpened;
};
