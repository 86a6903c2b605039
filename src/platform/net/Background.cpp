#include "platform/net/Background.h"

#include "platform/Exception.h"

#include <QThreadPool>

QString ProblemOf(const std::function<QString()> &work)
{
    try {
        return work();
    } catch (const Exception &error) {
        return error.Message();
    } catch (const std::exception &error) {
        return QString::fromUtf8(error.what());
    }
}

void InBackground(std::function<QString()> work, std::function<void(const QString &problem)> done)
{
    QThreadPool::globalInstance()->start([work = std::move(work), done = std::move(done)] {
        const QString problem = ProblemOf(work);
        if (QObject *program = QCoreApplication::instance()) // it ends otherwise
            QMetaObject::invokeMethod(
                program, [=] { Later(program, [=] { done(problem); }); }, Qt::QueuedConnection);
    });
}
