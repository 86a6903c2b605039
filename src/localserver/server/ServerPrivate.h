#pragma once

#include "localserver/server/Processes.h"
#include "localserver/server/Server.h"
#include "localserver/server/Sql.h"

#include <memory>
#include <mutex>

namespace korvelsql
{
struct Server::Private {
    std::string folder, name;
    std::recursive_mutex lock; // of the handle
    sqlite3 *handle = nullptr; // server.db
    std::unique_ptr<Processes> processes;

    ~Private() { sqlite3_close(handle); }

    std::string PathOf(std::string_view database) const;
    void SecurityChanged() { ++processes->SecurityVersion(); }
};

// One piece of work on the server's own file: no other thread in between, all of it or nothing.
class ServerWork
{
public:
    explicit ServerWork(sqlite3 *handle, std::recursive_mutex &lock) : guard(lock), handle(handle)
    {
        if ((outermost = sqlite3_get_autocommit(handle)))
            Execute(handle, "BEGIN IMMEDIATE");
    }
    ~ServerWork()
    {
        if (outermost && !sqlite3_get_autocommit(handle))
            sqlite3_exec(handle, "ROLLBACK", nullptr, nullptr, nullptr);
    }
    void Done()
    {
        if (outermost)
            Execute(handle, "COMMIT");
    }

private:
    std::lock_guard<std::recursive_mutex> guard;
    sqlite3 *handle;
    bool outermost;
};

} // namespace korvelsql
