// The system procedures that are written in C++: logins, users and roles, own messages, jobs.
#include "localserver/server/ApplicationLocks.h"
#include "localserver/server/CatalogProcedures.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Jobs.h"
#include "localserver/server/Names.h"
#include "localserver/server/Password.h"
#include "localserver/server/Rows.h"
#include "localserver/server/ServerPrivate.h"
#include "localserver/server/System.h"

#include <algorithm>
#include <iterator>
#include <map>

namespace korvelsql
{
namespace
{
using Arguments = std::span<Value>;

std::string Text(const Value &value)
{
    return value.IsNull() ? "" : std::string(Trimmed(value.Bytes()));
}

void Say(Results &results, const std::string &text)
{
    results.Show({.number = 0, .severity = 0, .text = text});
}

void RequireServerRole(const Connection &connection, std::string_view role)
{
    if (!connection.GetLogin().IsIn(role))
        throw Error(15247, "User does not have permission to perform this action.");
}

void RequireDatabaseRole(Connection &connection, std::string_view role)
{
    const Connection::User user = connection.GetUser(connection.Database());
    if (user.id != 1 && !user.IsIn("db_owner") && !user.IsIn(role))
        throw Error(15247, "User does not have permission to perform this action.");
}

// ---------------------------------------------------------------- logins

int AddLogin(Connection &connection, Arguments arguments, Results &)
{
    RequireServerRole(connection, "securityadmin");
    Login login;
    login.name = Text(arguments[0]);
    if (const std::string database = Text(arguments[2]); !database.empty()) {
        if (!connection.GetServer().FindDatabase(database))
            throw Error(15010, "The database '" + database + "' does not exist. Supply a valid database name.");
        login.defaultDatabase = database;
    }
    connection.GetServer().CreateLogin(login, arguments[1].IsNull() ? "" : arguments[1].Bytes());
    return 0;
}

int GrantLogin(Connection &connection, Arguments arguments, Results &)
{
    RequireServerRole(connection, "securityadmin");
    Login login;
    login.name = Text(arguments[0]);
    login.isTrusted = true;
    connection.GetServer().CreateLogin(login, "");
    return 0;
}

int DropLogin(Connection &connection, Arguments arguments, Results &)
{
    RequireServerRole(connection, "securityadmin");
    connection.GetServer().DropLogin(Text(arguments[0]));
    return 0;
}

// One's own password needs the old one; who looks after the logins needs none for others.
int ChangePassword(Connection &connection, Arguments arguments, Results &)
{
    const std::string own = connection.GetLogin().name;
    const std::string name = arguments[2].IsNull() ? own : Text(arguments[2]);
    const bool isAdministrator = connection.GetLogin().IsIn("securityadmin");
    if (!isAdministrator && !SameName(name, own))
        throw Error(15210,
                    "Only members of the sysadmin role can use the loginname option. The password was not changed.");
    const auto login = connection.GetServer().FindLogin(name);
    if (!login)
        throw Error(15007, "'" + name + "' is not a valid login or you do not have permission.");
    if (login->IsIn("sysadmin") && !connection.GetLogin().IsIn("sysadmin"))
        throw Error(15247, "User does not have permission to perform this action.");
    if (!arguments[0].IsNull() || !isAdministrator) {
        try {
            connection.GetServer().CheckPassword(name, arguments[0].IsNull() ? "" : arguments[0].Bytes());
        } catch (const Error &) {
            throw Error(15211, "Old (current) password incorrect for user. The password was not changed.");
        }
    }
    connection.GetServer().SetPassword(name, arguments[1].IsNull() ? "" : arguments[1].Bytes());
    return 0;
}

int AlterLogin(Connection &connection, Arguments arguments, Results &)
{
    RequireServerRole(connection, "securityadmin");
    auto login = connection.GetServer().FindLogin(Text(arguments[0]));
    if (!login)
        throw Error(15151, "Cannot alter the login '" + Text(arguments[0]) +
                               "', because it does not exist or you do not have permission.");
    if (!arguments[1].IsNull())
        login->defaultDatabase = Text(arguments[1]);
    if (!arguments[2].IsNull())
        login->isDisabled = arguments[2].Int64();
    connection.GetServer().ChangeLogin(*login);
    return 0;
}

int AddToServerRole(Connection &connection, Arguments arguments, Results &)
{
    RequireServerRole(connection, Text(arguments[1]));
    connection.GetServer().AddToRole(Text(arguments[1]), Text(arguments[0]));
    return 0;
}

int DropFromServerRole(Connection &connection, Arguments arguments, Results &)
{
    RequireServerRole(connection, Text(arguments[1]));
    connection.GetServer().DropFromRole(Text(arguments[1]), Text(arguments[0]));
    return 0;
}

// ---------------------------------------------------------------- users and roles of the current database

// Work on the tables of the current database, in the caller's transaction or one of its own.
class Users
{
public:
    explicit Users(Connection &connection)
        : connection(connection), begins(!connection.InTransaction()), schema(connection.Schema(connection.Database()))
    {
        connection.BeginWriting(connection.Database());
    }
    ~Users()
    {
        if (begins && connection.InTransaction())
            connection.Rollback();
    }
    void Done()
    {
        if (begins)
            connection.Commit();
        connection.GetServer().SecurityChanged();
    }

    template <class... Values> void Run(std::string text, const Values &...values)
    {
        Sql(connection.Handle(), Complete(std::move(text))).With(values...).Run();
    }
    std::optional<std::int64_t> Find(std::string_view name)
    {
        Sql row(connection.Handle(), Complete("SELECT id FROM $users WHERE name = ?"));
        return row.With(name).Row() ? std::optional(row.Int(0)) : std::nullopt;
    }
    std::int64_t FindRole(std::string_view name)
    {
        const auto id = Find(name);
        if (!id || (*id != 0 && *id < 16384))
            throw Error(15014, "The role '" + std::string(name) + "' does not exist in the current database.");
        return *id;
    }

private:
    std::string Complete(std::string text) const
    {
        for (const char *table : {"users", "members", "permissions"})
            for (std::size_t at; (at = text.find("$" + std::string(table))) != text.npos;)
                text.replace(at, std::string(table).size() + 1, schema + "\"sys\x01" + table + "\"");
        for (char &c : text)
            if (c == '\x01')
                c = '$';
        return text;
    }

    Connection &connection;
    bool begins;
    std::string schema;
};

// A user's login must exist, and belong to no other user of this database.
void CheckLogin(Connection &connection, const std::string &login, const std::string &user)
{
    if (!SameName(login, "guest") && !connection.GetServer().FindLogin(login))
        throw Error(15007, "'" + login + "' is not a valid login or you do not have permission.");
    Sql other(connection.Handle(), "SELECT name FROM " + connection.Schema(connection.Database()) +
                                       "\"sys$users\" WHERE login = ? AND name <> ?");
    if (other.With(login, user).Row())
        throw Error(15063, "The login already has an account under a different user name.");
}

int AddUser(Connection &connection, Arguments arguments, Results &)
{
    RequireDatabaseRole(connection, "db_accessadmin");
    const std::string login = Text(arguments[0]);
    const std::string name = arguments[1].IsNull() ? login : Text(arguments[1]);
    Users users(connection);
    if (users.Find(name))
        throw Error(15023, "User, group, or role '" + name + "' already exists in the current database.");
    CheckLogin(connection, login, name);
    users.Run("INSERT INTO $users(id, name, login) SELECT max(max(id) + 1, 5), ?, ? FROM $users WHERE id < 16384", name,
              login);
    if (arguments.size() > 2 && !arguments[2].IsNull())
        users.Run("INSERT INTO $members SELECT ?, id FROM $users WHERE name = ?", users.FindRole(Text(arguments[2])),
                  name);
    users.Done();
    return 0;
}

// ALTER USER ... WITH LOGIN = ..., NAME = ...
int AlterUser(Connection &connection, Arguments arguments, Results &)
{
    RequireDatabaseRole(connection, "db_accessadmin");
    Users users(connection);
    const auto id = users.Find(Text(arguments[0]));
    if (!id || *id < 5 || *id >= 16384)
        throw Error(15151, "Cannot alter the user '" + Text(arguments[0]) +
                               "', because it does not exist or you do not have permission.");
    if (!arguments[1].IsNull()) {
        CheckLogin(connection, Text(arguments[1]), Text(arguments[0]));
        users.Run("UPDATE $users SET login = ? WHERE id = ?", Text(arguments[1]), *id);
    }
    if (!arguments[2].IsNull()) {
        if (const auto other = users.Find(Text(arguments[2])); other && other != id)
            throw Error(15023,
                        "User, group, or role '" + Text(arguments[2]) + "' already exists in the current database.");
        users.Run("UPDATE $users SET name = ? WHERE id = ?", Text(arguments[2]), *id);
    }
    users.Done();
    return 0;
}

// Where names without a schema are looked up first. It stands among the user's permissions.
int SetDefaultSchema(Connection &connection, Arguments arguments, Results &)
{
    RequireDatabaseRole(connection, "db_accessadmin");
    Users users(connection);
    const auto id = users.Find(Text(arguments[0]));
    if (!id)
        throw Error(15008, "User '" + Text(arguments[0]) + "' does not exist in the current database.");
    users.Run("DELETE FROM $permissions WHERE grantee = ? AND action = 'DEFAULT_SCHEMA'", *id);
    if (!SameName(Text(arguments[1]), "dbo"))
        users.Run("INSERT INTO $permissions(grantee, object, action, isDenied) VALUES (?, ?, 'DEFAULT_SCHEMA', 0)", *id,
                  Text(arguments[1]));
    users.Done();
    return 0;
}

int DropUser(Connection &connection, Arguments arguments, Results &)
{
    RequireDatabaseRole(connection, "db_accessadmin");
    const std::string name = Text(arguments[0]);
    Users users(connection);
    const auto id = users.Find(name);
    if (!id || *id < 5 || *id >= 16384)
        throw Error(15008, "User '" + name + "' does not exist in the current database.");
    users.Run("DELETE FROM $members WHERE member = ?", *id);
    users.Run("DELETE FROM $permissions WHERE grantee = ?", *id);
    users.Run("DELETE FROM $users WHERE id = ?", *id);
    users.Done();
    return 0;
}

int AddRole(Connection &connection, Arguments arguments, Results &)
{
    RequireDatabaseRole(connection, "db_securityadmin");
    const std::string name = Text(arguments[0]);
    Users users(connection);
    if (users.Find(name))
        throw Error(15023, "User, group, or role '" + name + "' already exists in the current database.");
    users.Run("INSERT INTO $users(id, name) SELECT max(max(id) + 1, 16400), ? FROM $users", name);
    users.Done();
    return 0;
}

int DropRole(Connection &connection, Arguments arguments, Results &)
{
    RequireDatabaseRole(connection, "db_securityadmin");
    Users users(connection);
    const std::int64_t role = users.FindRole(Text(arguments[0]));
    if (role < 16400)
        throw Error(15150, "Cannot drop the role '" + Text(arguments[0]) + "'.");
    Sql member(connection.Handle(),
               "SELECT 1 FROM " + connection.Schema(connection.Database()) + "\"sys$members\" WHERE role = ?");
    if (member.With(role).Row())
        throw Error(15144, "The role has members. It must be empty before it can be dropped.");
    users.Run("DELETE FROM $members WHERE member = ?", role);
    users.Run("DELETE FROM $permissions WHERE grantee = ?", role);
    users.Run("DELETE FROM $users WHERE id = ?", role);
    users.Done();
    return 0;
}

std::int64_t RequireMember(Users &users, const std::string &name)
{
    if (const auto member = users.Find(name))
        return *member;
    throw Error(15410, "User or role '" + name + "' does not exist in this database.");
}

int AddRoleMember(Connection &connection, Arguments arguments, Results &)
{
    RequireDatabaseRole(connection, "db_securityadmin");
    Users users(connection);
    const std::int64_t role = users.FindRole(Text(arguments[0]));
    const std::int64_t member = RequireMember(users, Text(arguments[1]));
    if (role == 0 || member == role)
        throw Error(15413, "Cannot make a role a member of itself.");
    users.Run("INSERT OR IGNORE INTO $members VALUES (?, ?)", role, member);
    users.Done();
    return 0;
}

int DropRoleMember(Connection &connection, Arguments arguments, Results &)
{
    RequireDatabaseRole(connection, "db_securityadmin");
    Users users(connection);
    const std::int64_t role = users.FindRole(Text(arguments[0]));
    const std::int64_t member = RequireMember(users, Text(arguments[1]));
    users.Run("DELETE FROM $members WHERE role = ? AND member = ?", role, member);
    users.Done();
    return 0;
}

// GRANT, DENY and REVOKE, one right on one object for one grantee: "Wages", "hiring.Wages", "hiring." for all of that
// schema, nothing for the whole database. A column stands behind its table: "Wages(rate".
int SetPermission(Connection &connection, Arguments arguments, Results &)
{
    RequireDatabaseRole(connection, "db_securityadmin");
    const std::string verb = Text(arguments[0]), right = Text(arguments[1]), column = Text(arguments[3]),
                      object = Text(arguments[2]) + (column.empty() ? "" : '(' + column);
    Users users(connection);
    const auto grantee = users.Find(Text(arguments[4]));
    if (!grantee)
        throw Error(15151, "Cannot find the user '" + Text(arguments[4]) +
                               "', because it does not exist or you do not have permission.");
    if (SameName(verb, "REVOKE"))
        users.Run("DELETE FROM $permissions WHERE grantee = ? AND object = ? AND (action = ?3 OR ?3 = 'ALL')", *grantee,
                  object, right);
    else
        users.Run("INSERT OR REPLACE INTO $permissions VALUES (?, ?, ?, ?)", *grantee, object, right,
                  SameName(verb, "DENY"));
    users.Done();
    return 0;
}

// ---------------------------------------------------------------- who is who

int HelpUser(Connection &connection, Arguments arguments, Results &results)
{
    const std::string wanted = Text(arguments[0]), schema = connection.Schema(connection.Database());
    Sql user(
        connection.Handle(),
        "SELECT u.name, ifnull(r.name, 'public'), u.login, u.id FROM " + schema + "\"sys$users\" u LEFT JOIN " +
            schema + "\"sys$members\" m ON m.member = u.id LEFT JOIN " + schema +
            "\"sys$users\" r ON r.id = m.role WHERE u.id BETWEEN 1 AND 16383 AND ?1 IN (u.name, '') ORDER BY u.name, r.name");
    if (user.With(wanted); !wanted.empty()) {
        Sql known(connection.Handle(), "SELECT 1 FROM " + schema + "\"sys$users\" WHERE name = ?");
        if (!known.With(wanted).Row())
            throw Error(15198, "The name supplied (" + wanted + ") is not a user, role, or aliased login.");
    }
    RowsOut rows(results, {{"UserName", sysname},
                           {"RoleName", sysname},
                           {"LoginName", sysname},
                           {"DefDBName", sysname},
                           {"DefSchemaName", sysname},
                           {"UserID", {TypeId::SmallInt}},
                           {"SID", {TypeId::VarBinary, 85}}});
    while (user.Row()) {
        const auto login = user.IsNull(2) ? std::nullopt : connection.GetServer().FindLogin(user.Text(2));
        rows.Row({user.Text(0), user.Text(1), login ? Cell(login->name) : Cell(nullptr),
                  login ? Cell(login->defaultDatabase) : Cell(nullptr), "dbo", user.Int(3),
                  login ? Cell(login->sid) : Cell(nullptr)});
    }
    return 0;
}

int HelpLogins(Connection &connection, Arguments arguments, Results &results)
{
    RequireServerRole(connection, "securityadmin");
    const std::string wanted = Text(arguments[0]);
    std::vector<Login> logins;
    for (Login &each : connection.GetServer().Logins())
        if (wanted.empty() || SameName(wanted, each.name))
            logins.push_back(std::move(each));
    if (logins.empty())
        throw Error(15007, "'" + wanted + "' is not a valid login or you do not have permission.");

    struct Use {
        std::string login, database, name, kind;
    };
    std::vector<Use> uses;
    for (const DatabaseInfo &database : connection.GetServer().Databases()) {
        if (database.id == 2 || database.id == 3)
            continue;
        const std::string schema = connection.Schema(database.name);
        for (const Login &login : logins) {
            Sql user(connection.Handle(), "SELECT u.name, r.name FROM " + schema + "\"sys$users\" u LEFT JOIN " +
                                              schema + "\"sys$members\" m ON m.member = u.id LEFT JOIN " + schema +
                                              "\"sys$users\" r ON r.id = m.role WHERE u.login = ? ORDER BY r.name");
            user.With(login.name);
            for (bool first = true; user.Row(); first = false) {
                if (!user.IsNull(1))
                    uses.push_back({login.name, database.name, user.Text(1), "MemberOf"});
                if (first)
                    uses.push_back({login.name, database.name, user.Text(0), "User"});
            }
        }
    }
    {
        RowsOut rows(results, {{"LoginName", sysname},
                               {"SID", {TypeId::VarBinary, 85}},
                               {"DefDBName", sysname},
                               {"DefLangName", sysname},
                               {"AUser", {TypeId::Char, 5}},
                               {"ARemote", {TypeId::Char, 7}}});
        for (const Login &login : logins) {
            const bool isUser =
                std::any_of(uses.begin(), uses.end(), [&](const Use &use) { return use.login == login.name; });
            rows.Row(
                {login.name, login.sid, login.defaultDatabase, "us_english", isUser ? "yes  " : "NO   ", "no     "});
        }
    }
    RowsOut rows(
        results,
        {{"LoginName", sysname}, {"DBName", sysname}, {"UserName", sysname}, {"UserOrAlias", {TypeId::Char, 8}}});
    for (const Use &use : uses)
        rows.Row({use.login, use.database, use.name, use.kind == "User" ? "User    " : "MemberOf"});
    return 0;
}

int Who(Connection &connection, Arguments arguments, Results &results)
{
    const std::string wanted = Text(arguments[0]);
    const Processes &processes = connection.GetServer().GetProcesses();
    std::map<int, std::string> databases;
    for (const DatabaseInfo &each : connection.GetServer().Databases())
        databases[each.id] = each.name;
    RowsOut rows(results, {{"spid", {TypeId::SmallInt}},
                           {"ecid", {TypeId::SmallInt}},
                           {"status", Characters(30)},
                           {"loginame", sysname},
                           {"hostname", sysname},
                           {"blk", {TypeId::Char, 5}},
                           {"dbname", sysname},
                           {"cmd", Characters(16)},
                           {"request_id", {TypeId::Int}}});
    for (int spid : processes.Living()) {
        const Processes::Entry &entry = processes.Of(spid);
        if (!wanted.empty() && !SameName(wanted, entry.login) && wanted != std::to_string(spid))
            continue;
        std::string blocker = entry.waitsFor ? std::to_string(processes.WriterOf(entry.waitsFor)) : "0";
        blocker.resize(5, ' ');
        rows.Row({spid, 0, std::string_view(entry.command) == "AWAITING COMMAND" ? "sleeping" : "runnable", entry.login,
                  entry.host, blocker, databases[entry.database], entry.command, 0});
    }
    return 0;
}

int Configure(Connection &connection, Arguments arguments, Results &results)
{
    if (!arguments[1].IsNull())
        RequireServerRole(connection, "serveradmin");
    if (!arguments[0].IsNull() && !SameName(Text(arguments[0]), "user connections") &&
        !SameName(Text(arguments[0]), "show advanced options"))
        throw Error(15123, "The configuration option '" + Text(arguments[0]) +
                               "' does not exist, or it may be an advanced option.");
    if (!arguments[1].IsNull())
        return 0;
    const Type number(TypeId::Int);
    RowsOut rows(results, {{"name", Characters(35)},
                           {"minimum", number},
                           {"maximum", number},
                           {"config_value", number},
                           {"run_value", number}});
    if (!SameName(Text(arguments[0]), "user connections"))
        rows.Row({"show advanced options", 0, 1, 0, 0});
    if (!SameName(Text(arguments[0]), "show advanced options"))
        rows.Row({"user connections", 0, Processes::places, Processes::places, Processes::places});
    return 0;
}

// ---------------------------------------------------------------- copies

// BACKUP DATABASE and RESTORE DATABASE
int Backup(Connection &connection, Arguments arguments, Results &results)
{
    const std::string database = Text(arguments[0]);
    const Connection::User user = connection.GetUser(database);
    if (user.id != 1 && !user.IsIn("db_owner") && !user.IsIn("db_backupoperator"))
        throw Error(262, "BACKUP DATABASE permission denied in database '" + database + "'.", 14);
    const int pages = connection.GetServer().Backup(database, arguments[1].Bytes());
    results.Show({.number = 3014,
                  .severity = 0,
                  .text = "BACKUP DATABASE successfully processed " + std::to_string(pages) + " pages."});
    return 0;
}

int Restore(Connection &connection, Arguments arguments, Results &results)
{
    if (!connection.GetLogin().IsIn("dbcreator"))
        throw Error(3110, "User does not have permission to RESTORE database '" + Text(arguments[0]) + "'.", 14);
    // Whoever goes on with what he has read would save it into the older data.
    const Processes &processes = connection.GetServer().GetProcesses();
    if (const auto database = connection.GetServer().FindDatabase(Text(arguments[0])); database && database->id > 4)
        for (const int spid : processes.Living())
            if (processes.Of(spid).database == database->id)
                throw Error(3101, "Exclusive access could not be obtained because the database is in use.");
    const int pages = connection.GetServer().Restore(Text(arguments[0]), arguments[1].Bytes());
    results.Show({.number = 3014,
                  .severity = 0,
                  .text = "RESTORE DATABASE successfully processed " + std::to_string(pages) + " pages."});
    return 0;
}

// ---------------------------------------------------------------- own messages

int AddMessage(Connection &connection, Arguments arguments, Results &)
{
    RequireServerRole(connection, "serveradmin");
    const int number = static_cast<int>(arguments[0].Int64());
    if (number <= 50000)
        throw Error(15040, "User-defined error messages must have an ID greater than 50000.");
    connection.GetServer().SetMessage({number, static_cast<int>(arguments[1].Int64()), arguments[2].Bytes()},
                                      SameName(Text(arguments[5]), "REPLACE"));
    return 0;
}

int DropMessage(Connection &connection, Arguments arguments, Results &)
{
    RequireServerRole(connection, "serveradmin");
    connection.GetServer().DropMessage(static_cast<int>(arguments[0].Int64()));
    return 0;
}

// ---------------------------------------------------------------- named locks

ApplicationLocks::Owner OwnerOf(const Value &owner)
{
    return SameName(Text(owner), "Session") ? ApplicationLocks::Owner::Session : ApplicationLocks::Owner::Transaction;
}

std::string LockName(const Connection &connection, const Value &resource, const Value &principal)
{
    return connection.ApplicationLockName(resource.Bytes(), principal.IsNull() ? "public" : principal.Bytes());
}

int GetApplicationLock(Connection &connection, Arguments arguments, Results &results)
{
    const auto owner = OwnerOf(arguments[2]);
    if (owner == ApplicationLocks::Owner::Transaction && connection.OpenTransactions() == 0) {
        Say(results, "You attempted to acquire a transactional application lock without an active transaction.");
        return -999;
    }
    return connection.GetApplicationLocks().Take(
        LockName(connection, arguments[0], arguments[4]), Text(arguments[1]), owner,
        arguments[3].IsNull() ? connection.LockTimeout() : static_cast<int>(arguments[3].Int64()),
        [&connection] { return connection.IsCancelled(); });
}

int ReleaseApplicationLock(Connection &connection, Arguments arguments, Results &)
{
    if (!connection.GetApplicationLocks().Release(LockName(connection, arguments[0], arguments[2]),
                                                  OwnerOf(arguments[1])))
        throw Error(1223, "Cannot release the application lock (Database Principal: 'public', Resource: '" +
                              arguments[0].Bytes() + "') because it is not currently held.");
    return 0;
}

// ---------------------------------------------------------------- jobs

// Jobs are named here; their ids are only for reading sysjobs.
std::int64_t JobNamed(Connection &connection, const Value &name, const Value &id)
{
    if (name.IsNull() && !id.IsNull())
        throw Error(14294, "Supply the job's name: the local server takes no job ids.");
    std::int64_t job = 0;
    const std::string wanted = Text(name);
    connection.GetServer().Read("SELECT id, name FROM jobs", [&](const Sql &row) {
        if (SameName(row.Text(1), wanted))
            job = row.Int(0);
    });
    if (!job)
        throw Error(14262, "The specified @job_name ('" + wanted + "') does not exist.");
    return job;
}

int AddJob(Connection &connection, Arguments arguments, Results &)
{
    const std::string name = Text(arguments[0]);
    const bool isAdministrator = connection.GetLogin().IsIn("sysadmin");
    const std::string owner =
        isAdministrator && !arguments[6].IsNull() ? Text(arguments[6]) : connection.GetLogin().name;
    connection.GetServer().Change([&](sqlite3 *db) {
        if (Sql(db, "SELECT 1 FROM jobs WHERE name = ?").With(name).Row())
            throw Error(14261, "The specified @job_name ('" + name + "') already exists.");
        Sql(db, "INSERT INTO jobs(name, isEnabled, description, startStep, owner) VALUES (?, ?, ?, ?, ?)")
            .With(name, arguments[1].IsNull() || arguments[1].Int64() != 0, Text(arguments[2]),
                  arguments[3].IsNull() ? std::int64_t(1) : arguments[3].Int64(), owner)
            .Run();
    });
    return 0;
}

// A job belongs to the login that made it: nobody else may change what runs in its name.
void RequireJobOwner(Connection &connection, std::int64_t job)
{
    bool isOwner = connection.GetLogin().IsIn("sysadmin");
    connection.GetServer().Read("SELECT owner FROM jobs WHERE id = " + std::to_string(job), [&](const Sql &row) {
        isOwner = isOwner || SameName(row.Text(0), connection.GetLogin().name);
    });
    if (!isOwner)
        throw Error(14525,
                    "Only members of sysadmin role are allowed to update or delete jobs owned by a different login.");
}

int AddJobStep(Connection &connection, Arguments arguments, Results &)
{
    const std::int64_t job = JobNamed(connection, arguments[1], arguments[0]);
    RequireJobOwner(connection, job);
    if (!arguments[4].IsNull() && !SameName(Text(arguments[4]), "TSQL"))
        throw Error(14234, "The specified '@subsystem' is invalid: the local server runs only TSQL steps.");
    connection.GetServer().Change([&](sqlite3 *db) {
        Sql last(db, "SELECT ifnull(max(number), 0) + 1 FROM jobSteps WHERE job = ?");
        last.With(job).Row();
        Sql(db, "INSERT OR REPLACE INTO jobSteps(job, number, name, command, database, onSuccess, onFailure) "
                "VALUES (?, ?, ?, ?, ?, ?, ?)")
            .With(job, arguments[2].IsNull() ? last.Int(0) : arguments[2].Int64(), Text(arguments[3]),
                  arguments[5].IsNull() ? "" : arguments[5].Bytes(),
                  arguments[12].IsNull() ? "master" : Text(arguments[12]),
                  arguments[7].IsNull() ? std::int64_t(1) : arguments[7].Int64(),
                  arguments[9].IsNull() ? std::int64_t(2) : arguments[9].Int64())
            .Run();
    });
    return 0;
}

int AddJobServer(Connection &connection, Arguments arguments, Results &)
{
    JobNamed(connection, arguments[1], arguments[0]);
    return 0;
}

int DeleteJob(Connection &connection, Arguments arguments, Results &)
{
    const std::int64_t job = JobNamed(connection, arguments[1], arguments[0]);
    RequireJobOwner(connection, job);
    connection.GetServer().Change([&](sqlite3 *db) { Sql(db, "DELETE FROM jobs WHERE id = ?").With(job).Run(); });
    return 0;
}

int StartJob(Connection &connection, Arguments arguments, Results &results)
{
    JobNamed(connection, arguments[0], arguments[1]);
    const std::string name = Text(arguments[0]);
    if (Jobs::IsRunning(connection.GetServer(), name))
        throw Error(22022, "SQLServerAgent Error: Request to run job " + name + " (from User " +
                               connection.GetLogin().name +
                               ") refused because the job is already running from a request by User " +
                               connection.GetLogin().name + ".");
    connection.StartJobLater(name);
    if (arguments[5].IsNull() || arguments[5].Int64() != 0)
        results.Show({.number = 14243, .severity = 0, .text = "Job '" + name + "' started successfully."});
    return 0;
}

// ---------------------------------------------------------------- the list

std::vector<SystemProcedure> MakeProcedures()
{
    using Argument = SystemProcedure::Argument;
    const Type number(TypeId::Int), small(TypeId::TinyInt), id(TypeId::UniqueIdentifier),
        text(TypeId::NVarChar, Type::max);
    const auto needed = [](std::string_view name, Type type = sysname) { return Argument{name, type, false}; };
    const auto named = [](std::string_view name, Type type = sysname) { return Argument{name, type}; };
    return {
        {"sp_addlogin",
         {needed("@loginame"), named("@passwd"), named("@defdb"), named("@deflanguage"),
          named("@sid", {TypeId::VarBinary, 16}), named("@encryptopt", Characters(20))},
         AddLogin},
        {"sp_grantlogin", {needed("@loginame")}, GrantLogin},
        {"sp_droplogin", {needed("@loginame")}, DropLogin},
        {"sp_revokelogin", {needed("@loginame")}, DropLogin},
        {"sp_password", {named("@old"), needed("@new"), named("@loginame")}, ChangePassword},
        {"sys$alterlogin", {needed("@loginame"), named("@defdb"), named("@disabled", number)}, AlterLogin},
        {"sp_defaultdb", {needed("@loginame"), needed("@defdb"), named("@disabled", number)}, AlterLogin},
        {"sp_addsrvrolemember", {needed("@loginame"), needed("@rolename")}, AddToServerRole},
        {"sp_dropsrvrolemember", {needed("@loginame"), needed("@rolename")}, DropFromServerRole},
        {"sys$alteruser", {needed("@user"), named("@login"), named("@name")}, AlterUser},
        {"sys$defaultschema", {needed("@user"), needed("@schema")}, SetDefaultSchema},
        {"sp_adduser", {needed("@loginame"), named("@name_in_db"), named("@grpname")}, AddUser},
        {"sp_grantdbaccess", {needed("@loginame"), named("@name_in_db")}, AddUser},
        {"sp_dropuser", {needed("@name_in_db")}, DropUser},
        {"sp_revokedbaccess", {needed("@name_in_db")}, DropUser},
        {"sp_addrole", {needed("@rolename"), named("@ownername")}, AddRole},
        {"sp_droprole", {needed("@rolename")}, DropRole},
        {"sp_addrolemember", {needed("@rolename"), needed("@membername")}, AddRoleMember},
        {"sp_droprolemember", {needed("@rolename"), needed("@membername")}, DropRoleMember},
        {"sys$permission",
         {needed("@verb"), needed("@right"), named("@object"), named("@column"), needed("@grantee")},
         SetPermission},
        {"sp_helpuser", {named("@name_in_db")}, HelpUser},
        {"sp_helplogins", {named("@LoginNamePattern")}, HelpLogins},
        {"sp_who", {named("@loginame")}, Who},
        {"sp_who2", {named("@loginame")}, Who},
        {"sp_configure", {named("@configname", Characters(35)), named("@configvalue", number)}, Configure},
        {"sp_addmessage",
         {needed("@msgnum", number), needed("@severity", number), needed("@msgtext", Characters(255)), named("@lang"),
          named("@with_log", Characters(5)), named("@replace", Characters(7))},
         AddMessage},
        {"sp_dropmessage", {needed("@msgnum", number), named("@lang")}, DropMessage},
        {"sys$backup", {needed("@database"), needed("@file", Characters(260))}, Backup},
        {"sys$restore", {needed("@database"), needed("@file", Characters(260))}, Restore},
        {"sp_getapplock",
         {needed("@Resource", Characters(255)), needed("@LockMode", Characters(32)),
          named("@LockOwner", Characters(32)), named("@LockTimeout", number), named("@DbPrincipal")},
         GetApplicationLock},
        {"sp_releaseapplock",
         {needed("@Resource", Characters(255)), named("@LockOwner", Characters(32)), named("@DbPrincipal")},
         ReleaseApplicationLock},
        {"sp_add_job",
         {needed("@job_name"), named("@enabled", small), named("@description", Characters(512)),
          named("@start_step_id", number), named("@category_name"), named("@category_id", number),
          named("@owner_login_name"), named("@notify_level_eventlog", number), named("@delete_level", number),
          Argument{"@job_id", id, true, true}},
         AddJob},
        {"sp_add_jobstep",
         {named("@job_id", id), named("@job_name"), named("@step_id", number), needed("@step_name"),
          named("@subsystem", Characters(40)), named("@command", text), named("@cmdexec_success_code", number),
          named("@on_success_action", small), named("@on_success_step_id", number), named("@on_fail_action", small),
          named("@on_fail_step_id", number), named("@server"), named("@database_name")},
         AddJobStep},
        {"sp_add_jobserver", {named("@job_id", id), named("@job_name"), named("@server_name")}, AddJobServer},
        {"sp_delete_job", {named("@job_id", id), named("@job_name")}, DeleteJob},
        {"sp_start_job",
         {named("@job_name"), named("@job_id", id), named("@error_flag", number), named("@server_name"),
          named("@step_name"), named("@output_flag", number)},
         StartJob},
    };
}

} // namespace

const SystemProcedure *FindSystemProcedure(std::string_view name)
{
    static const std::vector<SystemProcedure> procedures = [] {
        std::vector<SystemProcedure> all = MakeProcedures();
        std::ranges::move(CatalogProcedures(), std::back_inserter(all));
        return all;
    }();
    for (const SystemProcedure &each : procedures)
        if (SameName(each.name, name))
            return &each;
    return nullptr;
}

} // namespace korvelsql
