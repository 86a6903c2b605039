// One connection to a server folder: its settings, variables, transaction and temporary tables. Runs batches of T-SQL
// and hands back everything they answered, in order. The driver talks to the language through this header alone.
#pragma once

#include "localserver/values/Error.h"
#include "localserver/values/Type.h"
#include "localserver/values/Value.h"

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;

namespace korvelsql
{

// ---------------------------------------------------------------- answers

struct ResultColumn {
    std::string name; // empty for an expression without alias
    Type type;
    bool nullable = true;
    bool identity = false;
    bool updatable = false;                      // a plain column of a base table
    std::string userType;                        // name of the user-defined type, when the column has one
    std::string database, schema, table, column; // where the value comes from; empty for expressions
};

// An error (severity above 10), a warning or a PRINT.
struct Message {
    int number = 0;
    int severity = 16;
    int state = 1;
    int line = 1;
    std::string procedure;
    std::string text;     // without the driver's prefix
    std::string sqlState; // "42S02", "23000", ...
    bool IsError() const { return severity > 10; }
};

// The rows of one SELECT, read to the end: in memory, from a certain size on in a temporary file.
class RowSet
{
public:
    virtual ~RowSet() = default;
    virtual const std::vector<ResultColumn> &Columns() const = 0;
    virtual std::size_t Count() const = 0;
    // Makes `row` (0 to Count()-1) the current one; false beyond the end.
    virtual bool MoveTo(std::size_t row) = 0;
    // A value of the current row; texts and binaries are valid until the next MoveTo.
    virtual Value Get(std::size_t column) const = 0;
};

struct Result {
    enum class Kind { Rows, Count, Message };
    Kind kind = Kind::Count;
    std::shared_ptr<RowSet> rows; // Kind::Rows
    std::int64_t count = -1;      // Kind::Count: rows affected; Kind::Rows: rows in the set (-1 under SET NOCOUNT ON)
    Message message;              // Kind::Message
};

// A value for a "?" of a batch, or an argument of a procedure. Output parameters are changed in place.
struct Parameter {
    std::string name; // "@name", or empty: by position
    Type type;
    Value value;
    bool output = false;
    bool useDefault = false; // the procedure's own default
};

struct Answer {
    std::vector<Result> results; // in the order in which the statements gave them
    int returnValue = 0;         // of a procedure called by Call()
    bool Failed() const;         // holds an error
};

// What SQLPrepare, SQLNumResultCols and SQLDescribeParam ask for.
struct Description {
    std::vector<ResultColumn> columns;    // of the first result set; empty when the batch gives none
    std::vector<ResultColumn> parameters; // one for each "?": type as far as it can be told
    std::vector<Message> errors;
};

// ---------------------------------------------------------------- what the server gives

// A table whose rows the server knows, not the database: sysprocesses, syslogins, sysdatabases, sysjobs ...
struct ServerTable {
    std::vector<ResultColumn> columns;
    std::vector<std::vector<Value>> rows;
};

class Session;

// Logins, database files, living connections, jobs. The driver's side implements it; one object serves a session.
class ServerServices
{
public:
    virtual ~ServerServices() = default;

    virtual std::string ServerName() const = 0;
    virtual int ProcessId() const = 0;     // @@SPID
    virtual std::string Login() const = 0; // SYSTEM_USER
    virtual std::string HostName() const = 0;
    virtual std::string ProgramName() const = 0; // APP_NAME()
    virtual bool IsAdministrator() const = 0;    // member of sysadmin

    // The file of a database, "" when there is none of that name. Names are compared without case.
    virtual std::string DatabaseFile(std::string_view name) const = 0;
    virtual std::vector<std::string>
    Databases() const = 0; // in the order of their numbers: DB_ID() is the position + 1
    // Makes or removes a database; throw Error (1801, 911, 262 ...).
    virtual void CreateDatabase(std::string_view name) = 0;
    virtual void DropDatabase(std::string_view name) = 0;

    // A table of the server by its name in lower case ("sysprocesses"), database "master" or "msdb"; false: unknown.
    virtual bool Table(std::string_view database, std::string_view name, ServerTable &table) = 0;

    // Runs a system procedure that belongs to the server (sp_addlogin, sp_password, sp_start_job, sp_who ...), named in
    // lower case; false: unknown. Errors are thrown as Error, rows and messages are appended to the answer.
    virtual bool Procedure(Session &session, std::string_view name, std::vector<Parameter> &arguments,
                           Answer &answer) = 0;

    // IS_SRVROLEMEMBER; -1: no such role or login. An empty login is the session's own.
    virtual int IsServerRoleMember(std::string_view role, std::string_view login) const = 0;

    // Told when it changes, for sysprocesses.
    virtual void DatabaseChanged(std::string_view name) = 0;
    virtual void TransactionChanged(int openTransactions) = 0;
};

// ---------------------------------------------------------------- the session

class Session
{
public:
    // Opens the database; throws Error (4060 when it is missing or closed to this login).
    static std::unique_ptr<Session> Open(std::shared_ptr<ServerServices> services, std::string_view database);
    virtual ~Session() = default; // rolls back what is open

    // Lays out the file of a new, empty database.
    static void CreateDatabaseFile(const std::string &path);

    // Runs a batch to its end; never throws. "?" in the text takes the parameters in order.
    virtual Answer Execute(std::string_view batch, std::vector<Parameter> *parameters = nullptr) = 0;
    // Calls a procedure: arguments by position or name, outputs changed in place.
    virtual Answer Call(std::string_view procedure, std::vector<Parameter> &arguments) = 0;
    virtual Description Describe(std::string_view batch) = 0;

    // From any thread: the running batch ends with the message "Operation canceled" (SQLSTATE HY008).
    virtual void Cancel() = 0;
    // Seconds a batch may run, 0: for ever. It then ends with "Query timeout expired" (SQLSTATE HYT00).
    virtual void SetQueryTimeout(int seconds) = 0;

    virtual std::string Database() const = 0;
    virtual int OpenTransactions() const = 0; // @@TRANCOUNT
    // ODBC's manual commit: the first statement of a piece of work opens a transaction (SET IMPLICIT_TRANSACTIONS).
    virtual void SetImplicitTransactions(bool on) = 0;
    // The settings that drivers send at connecting (ANSI_NULLS, ANSI_PADDING, ANSI_WARNINGS, QUOTED_IDENTIFIER,
    // CONCAT_NULL_YIELDS_NULL), all at once.
    virtual void SetAnsiDefaults(bool on) = 0;
    // As after connecting: no transaction, no temporary tables, settings at their defaults (connection pools).
    virtual void Reset() = 0;

    // The SQLite connection, for the server's own tables in the attached files.
    virtual sqlite3 *Handle() = 0;
};

} // namespace korvelsql
