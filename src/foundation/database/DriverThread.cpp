#include "foundation/database/DriverThread.h"

#include "platform/forms/Messages.h"

#include <QElapsedTimer>
#include <QGuiApplication>
#include <QThread>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>

namespace
{
using namespace std::chrono_literals;

class DriverThread
{
public:
    ~DriverThread()
    {
        if (!FThread.joinable())
            return;
        {
            const std::lock_guard lock(FMutex);
            FEnd = true;
        }
        FWake.notify_one();
        FThread.join();
    }

    bool IsBusy() const { return FCall; }

    int Run(const std::function<int()> &call, const std::function<void()> &waiting)
    {
        std::unique_lock lock(FMutex);
        if (!FThread.joinable())
            FThread = std::thread([this] { Serve(); });
        FCall = &call;
        FAnswered = false;
        FWake.notify_one();
        while (!FAnswer.wait_for(lock, 30ms, [this] { return FAnswered; })) {
            lock.unlock();
            waiting();
            lock.lock();
        }
        FCall = nullptr;
        return FCode;
    }

private:
    void Serve()
    {
        std::unique_lock lock(FMutex);
        for (;;) {
            FWake.wait(lock, [this] { return FEnd || (FCall && !FAnswered); });
            if (FEnd)
                return;
            const std::function<int()> &call = *FCall;
            lock.unlock();
            const int code = call();
            lock.lock();
            FCode = code;
            FAnswered = true;
            FAnswer.notify_one();
        }
    }

    std::thread FThread;
    std::mutex FMutex;
    std::condition_variable FWake, FAnswer;
    const std::function<int()> *FCall = nullptr;
    int FCode = 0;
    bool FAnswered = false, FEnd = false;
};
} // namespace

bool OnMainThread()
{
    return !QCoreApplication::instance() || QThread::currentThread() == QCoreApplication::instance()->thread();
}

std::function<void(bool waits)> OnTransactionWaits;

int CallDriver(const std::function<int()> &call, const std::function<void()> &waiting)
{
    static DriverThread thread;
    if (!qobject_cast<QGuiApplication *>(QCoreApplication::instance()) || !OnMainThread() || thread.IsBusy())
        return call();
    if (!InTransaction() || !OnTransactionWaits)
        return thread.Run(call, waiting);
    QElapsedTimer time;
    time.start();
    bool isTold = false;
    const int code = thread.Run(call, [&] {
        if (!isTold && time.elapsed() > 1000)
            OnTransactionWaits(isTold = true);
    });
    if (isTold)
        OnTransactionWaits(false);
    return code;
}
