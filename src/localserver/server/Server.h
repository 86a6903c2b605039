#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;

namespace korvelsql
{
class Processes;
class Sql;

struct Login {
    std::string name;
    std::string sid; // 16 bytes, made of the name, so that a database copied from elsewhere knows its users; sa: 0x01
    std::string defaultDatabase = "master";
    bool isTrusted = false; // a user of the operating system, without a password here
    bool isDisabled = false;
    std::vector<std::string> roles; // server roles: sysadmin ...
    std::string created;            // "2026-05-01 08:00:00"

    bool IsIn(std::string_view role) const; // sysadmin is in all
};

struct DatabaseInfo {
    int id = 0; // master 1, tempdb 2, model 3, msdb 4, others from 5 on
    std::string name;
    std::string path;
    std::string created;
};

struct OwnMessage {
    int number = 0;
    int severity = 0;
    std::string text;
};

// A folder with its databases, and what belongs to none of them: logins, server roles, messages, jobs. One object a
// folder in each process; every method may be called from any thread and throws Error.
class Server
{
public:
    // "(local)", ".", this computer's name or nothing: the default folder; an absolute path: that folder. Any other
    // name is an unknown server (17). A folder that holds none yet becomes a server when saPassword is given.
    static std::shared_ptr<Server> Open(std::string_view name, const std::string *saPassword = nullptr);
    ~Server();

    const std::string &Name() const; // @@SERVERNAME; connecting to this name gives the same server
    const std::string &Folder() const;

    // Logins. Names are compared without case.
    Login CheckPassword(std::string_view name, std::string_view password); // 18456
    std::optional<Login> FindLogin(std::string_view name);
    std::vector<Login> Logins();
    void CreateLogin(const Login &login, std::string_view password);    // 15025
    void SetPassword(std::string_view name, std::string_view password); // 15007
    void ChangeLogin(const Login &login);                               // default database, disabled
    void DropLogin(std::string_view name);                              // 15007, 15434
    void AddToRole(std::string_view role, std::string_view login);      // 15402, 15007
    void DropFromRole(std::string_view role, std::string_view login);

    // Databases. One that somebody copied into the folder is found like any other.
    std::vector<DatabaseInfo> Databases();
    std::optional<DatabaseInfo> FindDatabase(std::string_view name);
    DatabaseInfo CreateDatabase(std::string_view name); // 1801
    void DropDatabase(std::string_view name);           // 3701, 3702

    // A copy of a database as it is now, while others go on working; and back again, whoever is working with it. They
    // give the number of pages. 3201 for a file that can't be written or read, 3241 for one that is no copy.
    int Backup(std::string_view name, const std::string &file);
    int Restore(std::string_view name, const std::string &file);

    // What sp_addmessage added, for RAISERROR with a number.
    std::optional<OwnMessage> FindMessage(int number);
    std::vector<OwnMessage> Messages();
    void SetMessage(const OwnMessage &message, bool replace); // 15043
    void DropMessage(int number);                             // 15179

    // For the server's own procedures and tables.
    const Processes &GetProcesses() const;
    void Read(std::string_view query, const std::function<void(const Sql &)> &row);
    void Change(const std::function<void(sqlite3 *)> &work); // all of it or nothing
    void SecurityChanged();                                  // users, roles or rights of a database are others now

private:
    struct Private;
    explicit Server(std::unique_ptr<Private> d);
    friend class Connection;
    friend class Jobs;
    std::unique_ptr<Private> d;
};

} // namespace korvelsql
