#pragma once

#include "platform/forms/Messages.h"

#include <QCoreApplication>
#include <QThread>
#include <atomic>
#include <future>

// Whether the person no longer wants to wait for what this thread does beside the windows.
inline thread_local const std::atomic<bool> *GivenUp = nullptr;
inline bool IsGivenUp()
{
    return GivenUp && *GivenUp;
}

// Runs work that waits for a server or another program beside the windows: they repaint meanwhile, keys and the mouse
// wait. Escape ends the waiting for a server.
template <class Work> auto BesideTheWindows(Work work)
{
    if (!qApp || QThread::currentThread() != qApp->thread())
        return work();
    std::atomic<bool> givenUp = false;
    auto result = std::async(std::launch::async, [&] {
        GivenUp = &givenUp;
        return work();
    });
    const StatementRunning inputWaits;
    const StopCommand escape([&] { givenUp = true; });
    while (result.wait_for(std::chrono::milliseconds(15)) != std::future_status::ready)
        ProcessMessages();
    return result.get();
}

// Has a service do something while the person works on. The work runs beside the windows and may touch neither them
// nor the database; it answers what went wrong. Then `done` is told between two events, never inside a statement. The
// program's end waits for what is under way.
void InBackground(std::function<QString()> work, std::function<void(const QString &problem)> done);

// The same work at once, for who has to wait: what went wrong, be it answered or raised.
QString ProblemOf(const std::function<QString()> &work);
