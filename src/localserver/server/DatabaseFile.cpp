#include "localserver/server/DatabaseFile.h"

#include "localserver/server/Sql.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace korvelsql
{
namespace
{
// $ stands for the schema. Users and roles are one kind of thing, told apart by their numbers: roles are public (0) and
// those from 16384 on. "sys$lock" is never filled: taking back nothing from it takes the write lock.
const char *const layout = R"(
    CREATE TABLE $"sys$lock"(empty);
    CREATE TABLE $"sys$users"(
        id INTEGER PRIMARY KEY,
        name TEXT NOT NULL UNIQUE COLLATE NOCASE,
        login TEXT COLLATE NOCASE,
        created TEXT NOT NULL DEFAULT (datetime('now', 'localtime')));
    CREATE TABLE $"sys$members"(
        role INTEGER NOT NULL,
        member INTEGER NOT NULL,
        PRIMARY KEY (role, member)) WITHOUT ROWID;
    CREATE TABLE $"sys$permissions"(
        grantee INTEGER NOT NULL,
        object TEXT NOT NULL COLLATE NOCASE, -- 'Wages', 'hiring.Wages', 'hiring.' a whole schema, '' the whole database
        action TEXT NOT NULL COLLATE NOCASE,
        isDenied INTEGER NOT NULL,
        PRIMARY KEY (grantee, object, action)) WITHOUT ROWID;
    INSERT INTO $"sys$users"(id, name, login) VALUES
        (0, 'public', NULL), (1, 'dbo', 'sa'), (2, 'guest', NULL), (3, 'INFORMATION_SCHEMA', NULL), (4, 'sys', NULL),
        (16384, 'db_owner', NULL), (16385, 'db_accessadmin', NULL), (16386, 'db_securityadmin', NULL),
        (16387, 'db_ddladmin', NULL), (16389, 'db_backupoperator', NULL), (16390, 'db_datareader', NULL),
        (16391, 'db_datawriter', NULL), (16392, 'db_denydatareader', NULL), (16393, 'db_denydatawriter', NULL);
    INSERT INTO $"sys$members" VALUES (16384, 1);
)";

std::string LayoutFor(const std::string &schema)
{
    std::string text;
    for (const char *c = layout; *c; ++c)
        if (*c == '$' && c[1] == '"')
            text += schema;
        else
            text += *c;
    return text;
}

} // namespace

void CreateDatabaseFile(const std::string &path)
{
    const int file = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0)
        throw Error(
            5123,
            "CREATE FILE encountered an operating system error while attempting to open or create the physical file '" +
                path + "'.");
    close(file);
    sqlite3 *handle = nullptr;
    if (sqlite3_open_v2(path.c_str(), &handle, SQLITE_OPEN_READWRITE, nullptr) != SQLITE_OK) {
        sqlite3_close(handle);
        throw Error(5123, "The file '" + path + "' could not be opened.");
    }
    sqlite3_busy_timeout(handle, 30000);
    try {
        Execute(handle, "PRAGMA journal_mode = WAL");
        PrepareDatabase(handle, "main", path);
    } catch (...) {
        sqlite3_close(handle);
        throw;
    }
    sqlite3_close(handle);
}

void PrepareDatabase(sqlite3 *handle, const std::string &name, const std::string &path)
{
    struct stat status;
    if (stat(path.c_str(), &status) == 0 && (status.st_mode & 077) != 0)
        chmod(path.c_str(), 0600);
    // Asked of the schema in memory: a SELECT would leave a read lock in the caller's transaction.
    const auto isPrepared = [&] {
        return sqlite3_table_column_metadata(handle, name.c_str(), "sys$lock", nullptr, nullptr, nullptr, nullptr,
                                             nullptr, nullptr) == SQLITE_OK;
    };
    if (isPrepared())
        return;
    const bool outermost = sqlite3_get_autocommit(handle);
    if (outermost)
        Execute(handle, "BEGIN IMMEDIATE");
    try {
        if (!isPrepared())
            Execute(handle, LayoutFor(Quoted(name) + "."));
        if (outermost)
            Execute(handle, "COMMIT");
    } catch (...) {
        if (outermost)
            sqlite3_exec(handle, "ROLLBACK", nullptr, nullptr, nullptr);
        throw;
    }
}

} // namespace korvelsql
