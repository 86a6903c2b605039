#include "platform/forms/Timer.h"
#include "platform/forms/FormLife.h"
#include "platform/forms/Handler.h"
#include <QPointer>
#include <QScopeGuard>

TTimer::TTimer(QObject *parent) : QObject(parent)
{
    FTimer.setInterval(1000);
    QObject::connect(&FTimer, &QTimer::timeout, this, [this] {
        if (FBusy || !TakesEvents(this))
            return;
        FBusy = true; // one event at a time, however long it takes
        RunWhenServed(this, [this] {
            const auto done = qScopeGuard([timer = QPointer(this)] {
                if (timer)
                    timer->FBusy = false;
            });
            if (Enabled())
                Fire(OnTimer);
        });
    });
}
