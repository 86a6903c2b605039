// Copies of databases, and what they were copied for.
#include "localserver/server/DatabaseFile.h"
#include "localserver/server/ServerPrivate.h"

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

bool IsDatabase(File &file)
{
    return sqlite3_table_column_metadata(file.handle, "main", "sys$lock", nullptr, nullptr, nullptr, nullptr, nullptr,
                                         nullptr) == SQLITE_OK;
}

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
    if (!database || access(database->path.c_str(), F_OK) != 0)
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
        File from(database->path, SQLITE_OPEN_READWRITE), to(draft, SQLITE_OPEN_READWRITE);
        pages = Copy(from, to);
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
    File from(file, SQLITE_OPEN_READONLY);
    if (!IsDatabase(from))
        throw Error(3241, "The media family on device '" + file +
                              "' is incorrectly formed. SQL Server cannot process this media family.");
    auto database = FindDatabase(name);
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
