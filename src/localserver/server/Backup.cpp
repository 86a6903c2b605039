// Copies of databases, and what they were copied for.
#include "localserver/server/DatabaseFile.h"
#include "localserver/server/ServerPrivate.h"
#include "localserver/values/Functions.h"
#include "localserver/values/Settings.h"

#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <unistd.h>
#include <utility>

namespace korvelsql
{
namespace
{
class File
{
public:
    File(const std::string &path, int flags) : path(path)
    {
        if (sqlite3_open_v2(path.c_str(), &handle, flags, nullptr) != SQLITE_OK)
            Fail();
        sqlite3_busy_timeout(handle, 30000);
    }
    ~File() { sqlite3_close(handle); }
    File(const File &) = delete;
    File &operator=(const File &) = delete;

    [[noreturn]] void Fail()
    {
        const std::string reason = handle ? sqlite3_errmsg(handle) : std::strerror(errno);
        sqlite3_close(std::exchange(handle, nullptr));
        throw Error(3201, "Cannot open backup device '" + path + "'. Operating system error: " + reason);
    }

    std::string path;
    sqlite3 *handle = nullptr;
};

int Copy(File &from, File &to)
{
    sqlite3_backup *copy = sqlite3_backup_init(to.handle, "main", from.handle, "main");
    if (!copy)
        to.Fail();
    int code;
    while ((code = sqlite3_backup_step(copy, -1)) == SQLITE_BUSY || code == SQLITE_LOCKED)
        sqlite3_sleep(20);
    const int pages = sqlite3_backup_pagecount(copy);
    if (sqlite3_backup_finish(copy) != SQLITE_OK)
        to.Fail();
    return pages;
}

bool HasTable(File &file, const char *name)
{
    return sqlite3_table_column_metadata(file.handle, "main", name, nullptr, nullptr, nullptr, nullptr, nullptr,
                                         nullptr) == SQLITE_OK;
}

// Throws when the file is damaged.
void Check(File &file, int number, const std::string &found)
{
    Settings settings;
    RegisterValues(file.handle, settings); // indexes are sorted by our collation
    std::string damage;
    try {
        // The conditions of CHECK constraints may call functions that only a session has.
        Execute(file.handle, "PRAGMA ignore_check_constraints = ON");
        Sql check(file.handle, "PRAGMA integrity_check(1)");
        if (check.Row() && check.Text(0) != "ok")
            damage = check.Text(0);
    } catch (const Error &error) {
        damage = error.text;
    }
    if (!damage.empty())
        throw Error(number, found + ". It can't be used. (" + damage + ")");
}

// The logins, jobs and messages of the server lie in a file of their own; for T-SQL they belong to master.
constexpr int master = 1;

// Changes with every change of a definition; connections look at it to know whether what they remember still holds.
std::int64_t CatalogVersion(File &file)
{
    if (sqlite3_table_column_metadata(file.handle, "main", "sys$catalog", "version", nullptr, nullptr, nullptr, nullptr,
                                      nullptr) != SQLITE_OK)
        return 0;
    Sql version(file.handle, "SELECT version FROM \"sys$catalog\"");
    return version.Row() ? version.Int(0) : 0;
}

void RequireAbsolute(const std::string &file)
{
    if (!file.starts_with('/'))
        throw Error(3201, "Cannot open backup device '" + file + "'. Name the file with its whole path.");
}

} // namespace

int Server::Backup(std::string_view name, const std::string &file)
{
    const auto database = FindDatabase(name);
    const std::string path = !database ? "" : database->id == master ? d->folder + "/server.db" : database->path;
    if (access(path.c_str(), F_OK) != 0)
        throw Error(911, "Database '" + std::string(name) +
                             "' does not exist. Make sure that the name is entered correctly.");
    RequireAbsolute(file);
    // Written beside its place: a copy that fails leaves the last one alone.
    const std::string draft = file + ".part";
    unlink(draft.c_str());
    const int made = open(draft.c_str(), O_RDWR | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (made < 0)
        throw Error(3201, "Cannot open backup device '" + file + "'. Operating system error: " + std::strerror(errno));
    close(made);
    int pages = 0;
    try {
        File from(path, SQLITE_OPEN_READWRITE), to(draft, SQLITE_OPEN_READWRITE);
        pages = Copy(from, to);
        Check(to, 3043, "BACKUP detected damage in the database '" + std::string(name) + "'");
        Execute(to.handle, "PRAGMA journal_mode = DELETE"); // one file, without a log beside it
    } catch (const Error &) {
        unlink(draft.c_str());
        throw;
    }
    if (rename(draft.c_str(), file.c_str()) != 0)
        throw Error(3201, "Cannot open backup device '" + file + "'. Operating system error: " + std::strerror(errno));
    return pages;
}

int Server::Restore(std::string_view name, const std::string &file)
{
    RequireAbsolute(file);
    auto database = FindDatabase(name);
    const bool isMaster = database && database->id == master;
    File from(file, SQLITE_OPEN_READONLY);
    if (!HasTable(from, isMaster ? "logins" : "sys$lock"))
        throw Error(3241, "The media family on device '" + file +
                              "' is incorrectly formed. SQL Server cannot process this media family.");
    Check(from, 3183, "RESTORE detected damage in the file '" + file + "'");
    if (isMaster) {
        const std::lock_guard guard(d->lock);
        File to(d->folder + "/server.db", SQLITE_OPEN_READWRITE);
        const int pages = Copy(from, to);
        Execute(to.handle, "PRAGMA journal_mode = WAL");
        d->SecurityChanged();
        return pages;
    }
    if (!database)
        database = CreateDatabase(name);
    else if (access(database->path.c_str(), F_OK) != 0)
        CreateDatabaseFile(database->path);

    File to(database->path, SQLITE_OPEN_READWRITE);
    const std::int64_t before = CatalogVersion(to);
    const int pages = Copy(from, to);
    Execute(to.handle, "PRAGMA journal_mode = WAL");
    if (const std::int64_t after = CatalogVersion(to); after > 0)
        Sql(to.handle, "UPDATE \"sys$catalog\" SET version = ?").With(std::max(before, after) + 1).Run();
    d->SecurityChanged();
    return pages;
}

} // namespace korvelsql
