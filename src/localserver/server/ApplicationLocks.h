#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

namespace korvelsql
{
// The named locks of sp_getapplock that one connection holds. They are file locks, which the system releases when the
// program dies.
class ApplicationLocks
{
public:
    explicit ApplicationLocks(const std::string &folder) : path(folder + "/applocks") {}
    ~ApplicationLocks();
    ApplicationLocks(const ApplicationLocks &) = delete;
    ApplicationLocks &operator=(const ApplicationLocks &) = delete;

    enum class Owner { Session, Transaction };

    // 0 granted at once, 1 after waiting, -1 timed out, -2 cancelled. mode: "Exclusive", "Shared" ...; milliseconds -1:
    // for ever.
    int Take(const std::string &resource, std::string_view mode, Owner owner, int milliseconds,
             const std::function<bool()> &isCancelled);
    bool Release(const std::string &resource, Owner owner);
    bool IsFree(const std::string &resource, std::string_view mode);    // for this connection
    std::string ModeOf(const std::string &resource, Owner owner) const; // "NoLock" when it is not held
    void EndTransaction();

private:
    struct Held {
        std::string mode;
        int count = 0;
    };
    bool Lock(const std::string &resource, short type, bool onlyAsks = false);
    void Settle(const std::string &resource);

    std::string path;
    int file = -1;
    std::map<std::pair<std::string, Owner>, Held> held;
};

} // namespace korvelsql
