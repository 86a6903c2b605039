#include "localserver/server/Server.h"

#include "localserver/server/DatabaseFile.h"
#include "localserver/server/Folder.h"
#include "localserver/server/Names.h"
#include "localserver/server/Password.h"
#include "localserver/server/ServerPrivate.h"

#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <map>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace korvelsql
{
namespace
{
const char *const layout = R"(
    CREATE TABLE logins(
        name TEXT NOT NULL PRIMARY KEY COLLATE NOCASE,
        password TEXT,              -- a digest; NULL for a user of the operating system
        defaultDatabase TEXT NOT NULL DEFAULT 'master',
        isDisabled INTEGER NOT NULL DEFAULT 0,
        created TEXT NOT NULL DEFAULT (datetime('now', 'localtime')));
    CREATE TABLE roleMembers(
        role TEXT NOT NULL COLLATE NOCASE,
        login TEXT NOT NULL COLLATE NOCASE,
        PRIMARY KEY (role, login)) WITHOUT ROWID;
    CREATE TABLE databases(
        id INTEGER PRIMARY KEY,
        name TEXT NOT NULL UNIQUE COLLATE NOCASE,
        created TEXT NOT NULL DEFAULT (datetime('now', 'localtime')));
    INSERT INTO databases(id, name) VALUES (1, 'master'), (2, 'tempdb'), (3, 'model'), (4, 'msdb');
    CREATE TABLE messages(
        number INTEGER PRIMARY KEY,
        severity INTEGER NOT NULL,
        text TEXT NOT NULL);
    CREATE TABLE jobs(
        id INTEGER PRIMARY KEY,
        name TEXT NOT NULL UNIQUE COLLATE NOCASE,
        description TEXT NOT NULL DEFAULT '',
        isEnabled INTEGER NOT NULL DEFAULT 1,
        owner TEXT NOT NULL,
        startStep INTEGER NOT NULL DEFAULT 1,
        created TEXT NOT NULL DEFAULT (datetime('now', 'localtime')));
    CREATE TABLE jobSteps(
        job INTEGER NOT NULL REFERENCES jobs ON DELETE CASCADE,
        number INTEGER NOT NULL,
        name TEXT NOT NULL,
        command TEXT NOT NULL,
        database TEXT NOT NULL,
        onSuccess INTEGER NOT NULL, -- 1 end well, 2 end badly, 3 next step
        onFailure INTEGER NOT NULL,
        PRIMARY KEY (job, number)) WITHOUT ROWID;
    CREATE TABLE jobHistory(
        id INTEGER PRIMARY KEY,
        job INTEGER NOT NULL REFERENCES jobs ON DELETE CASCADE,
        step INTEGER NOT NULL,
        name TEXT NOT NULL,
        status INTEGER NOT NULL,    -- 0 failed, 1 succeeded, 3 cancelled
        number INTEGER NOT NULL,
        severity INTEGER NOT NULL,
        message TEXT NOT NULL,
        started TEXT NOT NULL,
        seconds INTEGER NOT NULL);
    PRAGMA user_version = 1;
)";
constexpr int version = 1; // of this layout

// Files that may lie in a folder that becomes a server: databases from elsewhere.
bool IsDatabaseFile(const std::filesystem::path &path)
{
    const std::string name = path.filename().string();
    return name.ends_with(".db") || name.ends_with(".db-wal") || name.ends_with(".db-shm") ||
           name.ends_with(".db-journal");
}

void PrepareFolder(const std::string &folder)
{
    namespace fs = std::filesystem;
    std::error_code error;
    if (fs::exists(folder, error)) {
        for (const auto &entry : fs::directory_iterator(folder, error))
            if (!IsDatabaseFile(entry.path()) && entry.path().filename() != "creating")
                throw Error(17, "SQL Server does not exist or access denied. The folder " + folder +
                                    " holds other files; a server needs a folder of its own.");
    } else {
        fs::create_directories(fs::path(folder).parent_path(), error);
        mkdir(folder.c_str(), 0700);
    }
    if (chmod(folder.c_str(), 0700) != 0)
        throw Error(17, "SQL Server does not exist or access denied. " + folder + ": " + std::strerror(errno));
    RequireLocalDisk(folder);
}

sqlite3 *OpenFile(const std::string &path)
{
    sqlite3 *handle = nullptr;
    if (sqlite3_open_v2(path.c_str(), &handle, SQLITE_OPEN_READWRITE, nullptr) != SQLITE_OK) {
        const std::string reason = sqlite3_errmsg(handle);
        sqlite3_close(handle);
        throw Error(17, "SQL Server does not exist or access denied. " + path + ": " + reason);
    }
    sqlite3_busy_timeout(handle, 30000);
    Execute(handle, "PRAGMA foreign_keys = ON");
    return handle;
}

// Built beside its place and then moved there: a server is whole or not there at all.
void Create(const std::string &folder, const std::string &saPassword)
{
    if (saPassword.empty())
        throw Error(18456, "Login failed for user 'sa'. Reason: A new server needs a password for sa.", 14);
    PrepareFolder(folder);
    const std::string path = folder + "/server.db", draft = folder + "/creating";
    const int file = open(draft.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0)
        throw Error(17, "SQL Server does not exist or access denied. " + folder + ": " + std::strerror(errno));
    flock(file, LOCK_EX);
    struct stat status;
    if (stat(path.c_str(), &status) != 0) {
        const std::string fresh = folder + "/.new.db";              // no database can be called so
        for (const char *ending : {"", "-wal", "-shm", "-journal"}) // of a start that was broken off
            unlink((fresh + ending).c_str());
        close(open(fresh.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600));
        sqlite3 *handle = OpenFile(fresh);
        try {
            Execute(handle, std::string("BEGIN;") + layout);
            Sql(handle, "INSERT INTO logins(name, password) VALUES ('sa', ?)").With(DigestPassword(saPassword)).Run();
            Execute(handle, "INSERT INTO roleMembers VALUES ('sysadmin', 'sa'); COMMIT; PRAGMA journal_mode = WAL");
        } catch (...) {
            sqlite3_close(handle);
            unlink(fresh.c_str());
            close(file);
            throw;
        }
        sqlite3_close(handle);
        rename(fresh.c_str(), path.c_str());
    }
    unlink(draft.c_str());
    close(file);
}

std::mutex serversLock;
std::map<std::string, std::weak_ptr<Server>> servers;

} // namespace

std::string Server::Private::PathOf(std::string_view database) const
{
    return folder + "/" + Lower(database) + ".db";
}

Server::Server(std::unique_ptr<Private> d) : d(std::move(d)) {}
Server::~Server() = default;

const std::string &Server::Name() const
{
    return d->name;
}
const std::string &Server::Folder() const
{
    return d->folder;
}

const Processes &Server::GetProcesses() const
{
    return *d->processes;
}
void Server::SecurityChanged()
{
    d->SecurityChanged();
}

void Server::Read(std::string_view query, const std::function<void(const Sql &)> &row)
{
    const std::lock_guard guard(d->lock);
    Sql rows(d->handle, query);
    while (rows.Row())
        row(rows);
}

void Server::Change(const std::function<void(sqlite3 *)> &change)
{
    ServerWork work(d->handle, d->lock);
    change(d->handle);
    work.Done();
}

std::shared_ptr<Server> Server::Open(std::string_view name, const std::string *saPassword)
{
    const std::string folder = FolderOf(name), path = folder + "/server.db";
    const std::lock_guard guard(serversLock);
    // Nobody asks how much memory SQLite has: it would take a lock for each piece of it, to count them.
    static const int uncounted = sqlite3_config(SQLITE_CONFIG_MEMSTATUS, 0);
    (void)uncounted;
    if (auto known = servers[folder].lock(); known && access(path.c_str(), F_OK) == 0)
        return known;

    if (access(path.c_str(), F_OK) != 0) {
        if (errno == EACCES)
            throw Error(17, "SQL Server does not exist or access denied. " + folder +
                                " belongs to another account of this computer.");
        if (!saPassword)
            throw Error(17, "SQL Server does not exist or access denied. There is no server in " + folder + ".");
        Create(folder, *saPassword);
    }
    RequireLocalDisk(folder);
    auto d = std::make_unique<Private>();
    d->folder = folder;
    d->name = folder == FolderOf("") ? ComputerName() : folder;
    d->handle = OpenFile(path);
    if (Sql made(d->handle, "PRAGMA user_version"); made.Row() && made.Int(0) > version)
        throw Error(17, "SQL Server does not exist or access denied. The server in " + folder +
                            " belongs to a newer version of this program.");
    d->processes = std::make_unique<Processes>(folder);
    std::shared_ptr<Server> server(new Server(std::move(d)));
    servers[folder] = server;
    return server;
}

// ---------------------------------------------------------------- databases

std::vector<DatabaseInfo> Server::Databases()
{
    // Files that came into the folder by themselves get their numbers now.
    std::vector<std::string> newcomers;
    std::error_code error;
    for (const auto &entry : std::filesystem::directory_iterator(d->folder, error)) {
        const std::string name = entry.path().stem().string();
        if (entry.path().extension() == ".db" && name != "server" && !name.starts_with('.'))
            newcomers.push_back(name);
    }
    const std::lock_guard guard(d->lock);
    std::erase_if(newcomers, [this](const std::string &name) {
        return Sql(d->handle, "SELECT 1 FROM databases WHERE name = ?").With(name).Row();
    });
    if (!newcomers.empty()) {
        ServerWork work(d->handle, d->lock);
        for (const std::string &name : newcomers)
            Sql(d->handle, "INSERT OR IGNORE INTO databases(id, name) SELECT max(id) + 1, ? FROM databases")
                .With(name)
                .Run();
        work.Done();
    }
    std::vector<DatabaseInfo> databases;
    Sql rows(d->handle, "SELECT id, name, created FROM databases ORDER BY id");
    while (rows.Row()) {
        const std::string name = rows.Text(1), path = d->PathOf(name);
        if (rows.Int(0) <= 4 || access(path.c_str(), F_OK) == 0)
            databases.push_back({static_cast<int>(rows.Int(0)), name, path, rows.Text(2)});
    }
    return databases;
}

std::optional<DatabaseInfo> Server::FindDatabase(std::string_view name)
{
    {
        const std::lock_guard guard(d->lock);
        Sql row(d->handle, "SELECT id, name, created FROM databases WHERE name = ?");
        if (row.With(name).Row()) {
            const std::string path = d->PathOf(name);
            if (row.Int(0) <= 4 || access(path.c_str(), F_OK) == 0)
                return DatabaseInfo{static_cast<int>(row.Int(0)), row.Text(1), path, row.Text(2)};
            return {};
        }
    }
    if (name.find('/') != name.npos || access(d->PathOf(name).c_str(), F_OK) != 0)
        return {};
    for (DatabaseInfo &each : Databases())
        if (SameName(each.name, name))
            return std::move(each);
    return {};
}

DatabaseInfo Server::CreateDatabase(std::string_view name)
{
    const std::string text(name);
    const Error taken(1801, "Database '" + text + "' already exists. Choose a different database name.");
    if (FindDatabase(name))
        throw taken;
    if (name.empty() || name.size() > 128 || name.front() == '.' || name.find('/') != name.npos ||
        SameName(name, "server"))
        throw Error(5133, "A file for the database '" + text + "' can't have this name.");

    ServerWork work(d->handle, d->lock);
    if (access(d->PathOf(name).c_str(), F_OK) == 0) // somebody else was quicker
        throw taken;
    Sql(d->handle, "DELETE FROM databases WHERE name = ?").With(name).Run();
    Sql(d->handle, "INSERT INTO databases(id, name) SELECT max(id) + 1, ? FROM databases").With(name).Run();
    CreateDatabaseFile(d->PathOf(name));
    work.Done();
    return *FindDatabase(name);
}

void Server::DropDatabase(std::string_view name)
{
    const auto database = FindDatabase(name);
    if (!database)
        throw Error(3701,
                    "Cannot drop the database '" + std::string(name) +
                        "', because it does not exist or you do not have permission.",
                    11);
    if (database->id <= 4)
        throw Error(3708, "Cannot drop the database '" + database->name + "' because it is a system database.");
    for (int spid : d->processes->Living())
        if (d->processes->Of(spid).database == database->id)
            throw Error(3702, "Cannot drop database \"" + database->name + "\" because it is currently in use.");
    ServerWork work(d->handle, d->lock);
    Sql(d->handle, "DELETE FROM databases WHERE id = ?").With(database->id).Run();
    for (const char *ending : {"", "-wal", "-shm"})
        unlink((database->path + ending).c_str());
    work.Done();
}

// ---------------------------------------------------------------- own messages

std::optional<OwnMessage> Server::FindMessage(int number)
{
    const std::lock_guard guard(d->lock);
    Sql row(d->handle, "SELECT severity, text FROM messages WHERE number = ?");
    if (!row.With(number).Row())
        return {};
    return OwnMessage{number, static_cast<int>(row.Int(0)), row.Text(1)};
}

std::vector<OwnMessage> Server::Messages()
{
    const std::lock_guard guard(d->lock);
    std::vector<OwnMessage> messages;
    Sql row(d->handle, "SELECT number, severity, text FROM messages ORDER BY number");
    while (row.Row())
        messages.push_back({static_cast<int>(row.Int(0)), static_cast<int>(row.Int(1)), row.Text(2)});
    return messages;
}

void Server::SetMessage(const OwnMessage &message, bool replace)
{
    ServerWork work(d->handle, d->lock);
    if (!replace && FindMessage(message.number))
        throw Error(15043, "You must specify 'REPLACE' to overwrite an existing message.");
    Sql(d->handle, "INSERT OR REPLACE INTO messages VALUES (?, ?, ?)")
        .With(message.number, message.severity, message.text)
        .Run();
    work.Done();
}

void Server::DropMessage(int number)
{
    ServerWork work(d->handle, d->lock);
    if (!FindMessage(number))
        throw Error(15179, "The message number " + std::to_string(number) + " does not exist.");
    Sql(d->handle, "DELETE FROM messages WHERE number = ?").With(number).Run();
    work.Done();
}

} // namespace korvelsql
