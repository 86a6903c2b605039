#include "platform/forms/DoubleClick.h"

#include "platform/forms/Handler.h"

#include <QEvent>
#include <QWidget>

namespace
{
class DoubleClicks : public QObject
{
public:
    DoubleClicks(QWidget *control, std::function<void()> work) : QObject(control), FWork(std::move(work)) {}
    bool eventFilter(QObject *control, QEvent *event) override
    {
        if (event->type() == QEvent::MouseButtonDblClick && TakesEvents(control))
            Guarded(FWork);
        return false;
    }

private:
    const std::function<void()> FWork;
};
} // namespace

void OnDoubleClick(QWidget *control, std::function<void()> work)
{
    control->installEventFilter(new DoubleClicks(control, std::move(work)));
}
