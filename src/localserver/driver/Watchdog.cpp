#include "localserver/driver/Watchdog.h"

#include "localserver/server/Connection.h"

#include <condition_variable>
#include <mutex>
#include <set>
#include <thread>

namespace korvelsql
{
// One thread for all connections of the program. It sleeps until the earliest deadline; most statements are over long
// before and never wake it.
class Watch
{
public:
    static Watch &Instance()
    {
        static Watch *watch = new Watch(); // outlives whatever is destroyed at the program's end
        return *watch;
    }

    void Add(Watchdog &dog)
    {
        const std::lock_guard guard(lock);
        if (!isRunning) {
            std::thread([this] { Run(); }).detach();
            isRunning = true;
        }
        dogs.insert(&dog);
        if (dog.until < wakes)
            changed.notify_one();
    }

    void Remove(Watchdog &dog)
    {
        const std::lock_guard guard(lock);
        dogs.erase(&dog);
    }

private:
    void Run()
    {
        std::unique_lock guard(lock);
        for (;;) {
            wakes = std::chrono::steady_clock::now() + std::chrono::hours(1);
            for (Watchdog *dog : dogs)
                if (!dog->hasBitten)
                    wakes = std::min(wakes, dog->until);
            changed.wait_until(guard, wakes);
            const auto now = std::chrono::steady_clock::now();
            for (Watchdog *dog : dogs)
                if (!dog->hasBitten && dog->until <= now) {
                    dog->hasBitten = true;
                    dog->connection.Cancel();
                }
        }
    }

    std::mutex lock;
    std::condition_variable changed;
    std::set<Watchdog *> dogs;
    std::chrono::steady_clock::time_point wakes;
    bool isRunning = false;
};

Watchdog::Watchdog(Connection &connection, unsigned long seconds)
    : connection(connection), until(std::chrono::steady_clock::now() + std::chrono::seconds(seconds)),
      isSet(seconds > 0)
{
    if (isSet)
        Watch::Instance().Add(*this);
}

Watchdog::~Watchdog()
{
    if (isSet)
        Watch::Instance().Remove(*this);
}

} // namespace korvelsql
