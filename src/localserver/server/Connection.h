#pragma once

#include "localserver/server/Server.h"
#include "localserver/values/Error.h"
#include "localserver/values/Settings.h"

#include <atomic>
#include <cstdlib>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;

namespace korvelsql
{
class ApplicationLocks;

struct ConnectRequest {
    std::string server, database, user, password;
    bool isTrusted = false; // as the user of the operating system
    std::string application, host;
};

// One living connection: its login, its place among the server's processes, and its SQLite handle. Each database that
// it touches is attached to the handle under its own name, so that USE only changes which name is written before a
// table. Used by one thread at a time; Cancel from any.
class Connection
{
public:
    explicit Connection(const ConnectRequest &request); // 17, 18456, 4060
    ~Connection();                                      // rolls back
    Connection(const Connection &) = delete;
    Connection &operator=(const Connection &) = delete;

    sqlite3 *Handle() const { return handle; }
    // KORVELSQL_STRICT: what only some servers refuse is refused here, too, and rows that nobody sorts come the other
    // way round.
    bool IsStrict() const { return isStrict; }
    // KORVELSQL_LOOSE: within a transaction, the reader waits for no one until he writes; #tables don't count.
    bool IsLoose() const { return isLoose; }
    Settings &GetSettings() { return settings; } // those that RegisterValues made known to the handle
    Server &GetServer() const { return *server; }

    int Spid() const { return spid; }
    const Login &GetLogin() const { return login; }                // SYSTEM_USER
    const std::string &Host() const { return host; }               // HOST_NAME()
    const std::string &Application() const { return application; } // APP_NAME()

    // ---- databases
    const std::string &Database() const { return database; }
    void Use(std::string_view name); // 911 for an unknown one, 916 where the login has no user

    // What to write before the tables of a database: "payroll". (quoted, with the dot, in lower case). The same for
    // every connection, so a translated statement fits all of them. Attaches the file when needed, within a transaction
    // too. 911, 916.
    std::string Schema(std::string_view database);
    void Detach(std::string_view database);

    // Who the login is in a database: its user's number and name (dbo 1), and the database roles.
    struct User {
        int id = 0;
        std::string name;
        std::vector<std::string> roles; // public and db_owner too
        std::string schema;             // where his names are looked up before dbo; empty: nowhere else
        bool IsIn(std::string_view role) const;
    };
    User GetUser(std::string_view database);
    const std::string &DefaultSchema(std::string_view database);

    // Whether GRANT and DENY let the login do "SELECT", "INSERT", "UPDATE", "DELETE", "EXECUTE" or "REFERENCES" with an
    // object: "Wages" of dbo, "hiring.Wages". The caller raises 229. Quick enough to ask for each statement.
    bool IsPermitted(std::string_view database, std::string_view object, std::string_view right);
    // The columns that the login may not read of an object that it may. The caller raises 230.
    const std::vector<std::string> &ClosedColumns(std::string_view database, std::string_view object);

    // ---- transactions
    // Begins SQLite's transaction when none is open and takes the database's write lock at once. Call it before the
    // first statement that writes (a temporary table too, inside an explicit transaction): a transaction that began by
    // reading fails as soon as somebody else commits. 1222 after the lock time-out, at once when the lock belongs to
    // this thread.
    void BeginWriting(std::string_view database);
    // End SQLite's transaction, when one is open.
    void Commit();
    void Rollback();
    bool InTransaction() const;

    // SET LOCK_TIMEOUT in milliseconds: -1 for ever, 0 not at all.
    void SetLockTimeout(int milliseconds) { lockTimeout = milliseconds; }
    int LockTimeout() const { return lockTimeout; }

    // What a failed SQLite call means: first what one of our functions left in the settings, then busy 1222, full 1105,
    // cancelled ... Constraints are the caller's, who knows their names.
    Error ErrorOf(int code);

    // Ends a wait for a lock and the running SQLite statement. Stays set until Continue, which each batch calls first.
    void Cancel();
    void Continue() { cancelled = false; }
    bool IsCancelled() const { return cancelled; }

    // The thread whose work this thread does: a worker of the asynchronous mode works for the one that polls it. Only
    // the driver needs them.
    static int ThisThread();
    static void WorkFor(int thread);

    // The locks of sp_getapplock; APPLOCK_MODE asks here, with ApplicationLockName.
    ApplicationLocks &GetApplicationLocks();
    std::string ApplicationLockName(std::string_view resource, std::string_view principal = "public") const;

    // Starts a job of the server: now, or when the open transaction has ended.
    void StartJobLater(const std::string &job);

    // What sysprocesses shows: "SELECT", "EXECUTE", "AWAITING COMMAND"; and the count of open transactions. When it
    // becomes 0, the jobs that were asked for meanwhile start, and the transaction's named locks go.
    void SetStatus(std::string_view command, int openTransactions);
    int OpenTransactions() const; // as told last

private:
    struct Private;
    struct Attached;
    friend class Jobs;
    static int OnBusy(void *connection, int count);
    // For a job: its owner needs no password.
    Connection(std::shared_ptr<Server> server, std::string_view login, std::string_view database,
               std::string_view application);
    void Start(std::string_view database);
    void Close();
    int TakeWriteLock(Attached &attached); // a code of SQLite's
    void RefreshStatistics();
    void StartJobs();
    Attached &Attach(std::string_view database);
    void ForgetStaleRights();

    std::shared_ptr<Server> server;
    Settings settings;
    sqlite3 *handle = nullptr;
    Login login;
    std::string database, host, application;
    int spid = 0;
    int lockTimeout = -1;
    const bool isStrict = std::getenv("KORVELSQL_STRICT") != nullptr;
    const bool isLoose = std::getenv("KORVELSQL_LOOSE") != nullptr;
    std::atomic<bool> cancelled = false;
    std::unique_ptr<Private> d;
};

} // namespace korvelsql
