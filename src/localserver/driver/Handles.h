#pragma once

#include "localserver/Session.h"
#include "localserver/driver/Answer.h"
#include "localserver/driver/Conversion.h"
#include "localserver/driver/Template.h"
#include "localserver/server/Connection.h"

#include <condition_variable>
#include <functional>
#include <list>
#include <map>
#include <mutex>
#include <optional>
#include <thread>

// What stands behind ODBC's handles: an Environment (HENV), a Link (HDBC), a Statement (HSTMT), a Descriptor (HDESC).

namespace korvelsql
{
struct Environment;
struct Link;
struct Statement;
struct Descriptor;

struct Handle {
    Diagnostics diagnostics;
};

struct Environment : Handle {
    SQLINTEGER version = SQL_OV_ODBC3;
    std::mutex lock;
    std::list<std::unique_ptr<Link>> links;
};

// ---------------------------------------------------------------- descriptors

// One column or parameter, on the caller's side (C type, buffers) or on the server's (SQL type, direction).
struct Binding {
    SQLSMALLINT type = SQL_C_DEFAULT;
    SQLPOINTER data = nullptr;
    SQLLEN room = 0;
    SQLLEN *length = nullptr;
    SQLLEN *indicator = nullptr;
    SQLULEN size = 0;
    SQLSMALLINT precision = 0;
    SQLSMALLINT scale = -1; // not set
    SQLSMALLINT direction = SQL_PARAM_INPUT;
    std::string name;
    bool isBound = false;
};

struct Descriptor : Handle {
    enum class Role { Rows, Parameters, Columns, ParameterTypes }; // ARD, APD, IRD, IPD
    explicit Descriptor(Link &link, Role role, Statement *statement = nullptr)
        : link(link), role(role), statement(statement)
    {
    }

    Binding &At(std::size_t number); // from 1; grows
    const Binding *Find(std::size_t number) const;

    Link &link;
    Role role;
    Statement *statement;    // of the IRD: whose columns it tells
    bool isExplicit = false; // allocated by the caller
    std::vector<Binding> bindings;
    SQLULEN arraySize = 1;
    SQLUSMALLINT *status = nullptr;
    SQLLEN *offset = nullptr;
    SQLULEN bindType = SQL_BIND_BY_COLUMN;
    SQLULEN *processed = nullptr;
};

// Where a binding's value lies for one row of an array.
void *Place(const Binding &binding, const Descriptor &descriptor, void *base, SQLLEN elementSize, SQLULEN row);

// ---------------------------------------------------------------- connections

struct Link : Handle {
    explicit Link(Environment &environment) : environment(environment) {}

    void Connect(const ConnectRequest &request); // throws Error
    void Disconnect();
    Connection &Open(); // 08003 when it is not

    // Runs a batch, one at a time, and gives up after so many seconds (0: never).
    void Run(std::string_view batch, std::span<Parameter> parameters, Answer &answer, SQLULEN timeout = 0);
    // A statement of the driver's own; throws Failure or Error.
    void RunQuietly(const std::string &batch);

    Environment &environment;
    std::string dataSource;
    std::unique_ptr<Connection> connection;
    std::unique_ptr<Session> session;
    std::recursive_mutex running;
    std::list<std::unique_ptr<Statement>> statements;
    std::list<std::unique_ptr<Descriptor>> descriptors;

    bool autocommit = true;
    bool isTrusted = false;
    std::string database; // asked for before connecting
    std::map<SQLINTEGER, SQLULEN> attributes;
};

// ---------------------------------------------------------------- statements

struct Statement : Handle {
    explicit Statement(Link &link);
    ~Statement();

    // ---- running
    void Prepare(std::string text);
    SQLRETURN Execute();
    SQLRETURN ExecuteDirect(std::string text);
    SQLRETURN ParameterData(SQLPOINTER *token);
    SQLRETURN PutData(SQLPOINTER data, SQLLEN length);
    SQLRETURN Cancel();

    // Runs work that fills the answer: now, or in the asynchronous mode in a thread of its own, which later calls ask
    // for.
    SQLRETURN Begin(std::function<void(Answer &)> work);
    bool IsRunning() const { return task && !current; }
    // As on a network, where results come one after the other: nothing else can run before they are read or closed.
    bool HoldsConnection() const;
    SQLRETURN Poll();
    // For the catalogue functions: a query of the driver's own.
    SQLRETURN Query(std::string batch, std::vector<Parameter> parameters, void (*finish)(Answer &));

    // ---- results
    SQLRETURN MoreResults();
    SQLRETURN Fetch(SQLSMALLINT orientation, SQLLEN offset);
    SQLRETURN GetData(SQLUSMALLINT column, SQLSMALLINT cType, SQLPOINTER data, SQLLEN room, SQLLEN *length);
    SQLRETURN SetPosition(SQLULEN row);
    void CloseCursor();

    // The columns of the current result, or of the one that the prepared statement will give.
    const std::vector<ResultColumn> &Columns();
    const ResultColumn &Column(SQLUSMALLINT number); // 07009
    Type ParameterType(SQLUSMALLINT number);         // what a marker of the prepared statement stands for
    bool HasRows() const { return current && current->rows; }
    SQLLEN RowCount() const;
    SQLULEN RowNumber() const;

    Link &link;
    Descriptor ownRows, ownParameters, columnsDescriptor, parameterTypes;
    Descriptor *rows, *parameters; // the current ARD and APD

    std::string cursorName;
    SQLULEN timeout = 0, maxRows = 0, maxLength = 0, cursorType = SQL_CURSOR_FORWARD_ONLY,
            concurrency = SQL_CONCUR_READ_ONLY, noScan = SQL_NOSCAN_OFF, keysetSize = 0, retrieveData = SQL_RD_ON,
            useBookmarks = SQL_UB_OFF, metadataId = SQL_FALSE;
    bool asynchronous = false;
    bool rowsEarly = false; // the caller reads the first rows while the server still finds the others

    std::optional<Template> prepared;

private:
    struct Task;
    struct Supply; // of data at execution

    SQLRETURN RunPrepared();
    std::vector<Parameter> Parameters(SQLULEN set);
    void TakeOutputs();
    SQLRETURN Show(Outcome &outcome);
    SQLRETURN Finish();
    std::int64_t StartOfFetch(SQLSMALLINT orientation, SQLLEN offset, std::int64_t total, std::int64_t size) const;
    SQLRETURN AwaitRows();
    void AwaitEnd();
    SQLRETURN FillRow(SQLULEN row, SQLULEN place);
    std::size_t RowTotal(std::size_t wanted = SIZE_MAX) const;

    std::unique_ptr<Answer> answer;
    std::unique_ptr<Outcome> current;
    std::unique_ptr<Task> task;
    std::unique_ptr<Supply> supply;
    std::optional<std::vector<ResultColumn>> described;
    std::vector<Parameter> outputs; // of the last run, until the caller has passed its last result

    std::int64_t firstRow = -1; // of the row set: -1 before the first
    std::size_t rowsInSet = 0;
    std::size_t position = 0; // within the row set, for GetData
    std::vector<Cell> cells;
    std::int64_t cellsRow = -1;
    SQLUSMALLINT dataColumn = 0;
    SQLSMALLINT dataType = 0;
    Progress dataProgress;
};

} // namespace korvelsql
