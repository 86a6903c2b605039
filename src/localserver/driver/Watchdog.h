#pragma once

#include <chrono>

namespace korvelsql
{
class Connection;

// Cancels what a connection runs when it takes longer than allowed.
class Watchdog
{
public:
    Watchdog(Connection &connection, unsigned long seconds); // 0: for ever
    ~Watchdog();
    Watchdog(const Watchdog &) = delete;
    Watchdog &operator=(const Watchdog &) = delete;

    bool HasBitten() const { return hasBitten; }

private:
    friend class Watch;
    Connection &connection;
    std::chrono::steady_clock::time_point until;
    bool isSet;
    bool hasBitten = false;
};

} // namespace korvelsql
