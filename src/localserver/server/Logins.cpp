// The logins of a server and its server roles.
#include "localserver/server/Names.h"
#include "localserver/server/Password.h"
#include "localserver/server/ServerPrivate.h"

#include <array>
#include <openssl/sha.h>

namespace korvelsql
{
namespace
{
std::string SidOf(std::string_view name)
{
    if (SameName(name, "sa"))
        return "\x01";
    const std::string lower = Lower(name);
    std::array<unsigned char, SHA256_DIGEST_LENGTH> digest;
    SHA256(reinterpret_cast<const unsigned char *>(lower.data()), lower.size(), digest.data());
    return {digest.begin(), digest.begin() + 16};
}

constexpr std::array<std::string_view, 9> serverRoles = {"sysadmin",   "securityadmin", "serveradmin",
                                                         "setupadmin", "processadmin",  "diskadmin",
                                                         "dbcreator",  "bulkadmin",     "public"};

void RequireRole(std::string_view role)
{
    for (std::string_view each : serverRoles)
        if (SameName(each, role))
            return;
    throw Error(15402, "'" + std::string(role) + "' is not a fixed server role.", 11);
}

Login ReadLogin(sqlite3 *handle, const Sql &row)
{
    Login login;
    login.name = row.Text(0);
    login.sid = SidOf(login.name);
    login.isTrusted = row.IsNull(1);
    login.defaultDatabase = row.Text(2);
    login.isDisabled = row.Int(3);
    login.created = row.Text(4);
    Sql roles(handle, "SELECT role FROM roleMembers WHERE login = ?");
    roles.With(login.name);
    while (roles.Row())
        login.roles.push_back(roles.Text(0));
    return login;
}

const char *const columns = "SELECT name, password, defaultDatabase, isDisabled, created FROM logins ";

[[noreturn]] void Unknown(std::string_view name)
{
    throw Error(15007, "'" + std::string(name) + "' is not a valid login or you do not have permission.");
}

} // namespace

bool Login::IsIn(std::string_view role) const
{
    if (SameName(role, "public"))
        return true;
    for (const std::string &each : roles)
        if (SameName(each, role) || SameName(each, "sysadmin"))
            return true;
    return false;
}

Login Server::CheckPassword(std::string_view name, std::string_view password)
{
    std::string digest;
    std::optional<Login> login;
    {
        const std::lock_guard guard(d->lock);
        Sql row(d->handle, std::string(columns) + "WHERE name = ?");
        if (row.With(name).Row()) {
            login = ReadLogin(d->handle, row);
            digest = row.Text(1);
        }
    }
    if (!login || digest.empty())
        DigestPassword(password); // an unknown name takes as long as a wrong password
    if (!login || digest.empty() || !PasswordFits(password, digest))
        throw Error(18456, "Login failed for user '" + std::string(name) + "'.", 14);
    if (login->isDisabled)
        throw Error(18470, "Login failed for user '" + login->name + "'. Reason: The account is disabled.", 14);
    return *login;
}

std::optional<Login> Server::FindLogin(std::string_view name)
{
    const std::lock_guard guard(d->lock);
    Sql row(d->handle, std::string(columns) + "WHERE name = ?");
    if (!row.With(name).Row())
        return {};
    return ReadLogin(d->handle, row);
}

std::vector<Login> Server::Logins()
{
    const std::lock_guard guard(d->lock);
    std::vector<Login> logins;
    Sql row(d->handle, std::string(columns) + "ORDER BY rowid");
    while (row.Row())
        logins.push_back(ReadLogin(d->handle, row));
    return logins;
}

void Server::CreateLogin(const Login &login, std::string_view password)
{
    if (login.name.empty() || login.name.size() > 128)
        throw Error(15006, "'" + login.name + "' is not a valid name because it contains invalid characters.");
    const std::string digest = login.isTrusted ? "" : DigestPassword(password); // slow: not under the lock
    ServerWork work(d->handle, d->lock);
    if (FindLogin(login.name))
        throw Error(15025, "The server principal '" + login.name + "' already exists.");
    Sql(d->handle, "INSERT INTO logins(name, password, defaultDatabase, isDisabled) VALUES (?, nullif(?, ''), ?, ?)")
        .With(login.name, digest, login.defaultDatabase, login.isDisabled)
        .Run();
    work.Done();
    d->SecurityChanged();
}

void Server::SetPassword(std::string_view name, std::string_view password)
{
    const std::string digest = DigestPassword(password);
    ServerWork work(d->handle, d->lock);
    Sql(d->handle, "UPDATE logins SET password = ? WHERE name = ? AND password IS NOT NULL").With(digest, name).Run();
    if (sqlite3_changes(d->handle) == 0)
        Unknown(name);
    work.Done();
}

void Server::ChangeLogin(const Login &login)
{
    ServerWork work(d->handle, d->lock);
    Sql(d->handle, "UPDATE logins SET defaultDatabase = ?, isDisabled = ? WHERE name = ?")
        .With(login.defaultDatabase, login.isDisabled, login.name)
        .Run();
    if (sqlite3_changes(d->handle) == 0)
        Unknown(login.name);
    work.Done();
    d->SecurityChanged();
}

void Server::DropLogin(std::string_view name)
{
    if (SameName(name, "sa"))
        throw Error(15151, "Cannot drop the login 'sa', because it does not exist or you do not have permission.");
    if (!FindLogin(name))
        Unknown(name);
    for (int spid : d->processes->Living())
        if (SameName(d->processes->Of(spid).login, name))
            throw Error(15434, "Could not drop login '" + std::string(name) + "' as the user is currently logged in.");
    ServerWork work(d->handle, d->lock);
    Sql(d->handle, "DELETE FROM logins WHERE name = ?").With(name).Run();
    Sql(d->handle, "DELETE FROM roleMembers WHERE login = ?").With(name).Run();
    work.Done();
    d->SecurityChanged();
}

void Server::AddToRole(std::string_view role, std::string_view login)
{
    RequireRole(role);
    ServerWork work(d->handle, d->lock);
    if (!FindLogin(login))
        Unknown(login);
    Sql(d->handle, "INSERT OR IGNORE INTO roleMembers VALUES (?, ?)").With(Lower(role), login).Run();
    work.Done();
    d->SecurityChanged();
}

void Server::DropFromRole(std::string_view role, std::string_view login)
{
    RequireRole(role);
    if (SameName(login, "sa"))
        throw Error(15405, "Cannot use the special principal 'sa'.");
    ServerWork work(d->handle, d->lock);
    Sql(d->handle, "DELETE FROM roleMembers WHERE role = ? AND login = ?").With(role, login).Run();
    work.Done();
    d->SecurityChanged();
}

} // namespace korvelsql
