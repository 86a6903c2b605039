#pragma once

#include "foundation/Messages.h"
#include "foundation/database/GridColumn.h"
#include "foundation/database/NamedRow.h"
#include "foundation/user/LockHandles.h"
#include "foundation/user/LoginMode.h"
#include "foundation/values/DateTime.h"
#include "platform/Exception.h"
#include "platform/GridTarget.h"
#include "platform/forms/Messages.h"

#include <QElapsedTimer>
#include <QStringList>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <vector>

class TRow;
class Transaction;
struct TSetting;

// The database reported an error that the user has already seen: end the operation, say nothing more.
class ESQLError : public EAbort
{
    using EAbort::EAbort;
};

// Two transactions waited for each other, and the server has taken back this one: it may simply be tried again.
class EDeadlock : public ESQLError
{
    using ESQLError::ESQLError;
};

// A running statement was cancelled by the user.
class EUserAbort : public EAbort
{
    using EAbort::EAbort;
};

// Names with their values, as a query delivers them: a name is found in any letter case.
class NameValues
{
public:
    QString Value(const QString &name) const;            // empty when there is none
    void Set(const QString &name, const QString &value); // an empty value removes the name
    QStringList Lines() const;                           // "name=value"
    const std::vector<std::pair<QString, QString>> &Items() const { return FItems; }

private:
    std::vector<std::pair<QString, QString>> FItems;
};

// One connection to the database. All SQL of the program goes through such an object; the main one is db1.
//
// Every statement routine reads all results before it answers. An error of any of them is shown and raised as
// ESQLError. Values in a statement are written by Sql(...) of SqlText.h or by QuotedStr.
class TJexDatabase
{
public:
    TJexDatabase();
    ~TJexDatabase();
    TJexDatabase(const TJexDatabase &) = delete;
    TJexDatabase &operator=(const TJexDatabase &) = delete;

    // --- Switches that callers set ---
    bool FDisplayErrors = true; // show the server's errors before they are raised
    bool FNoLoginErrorDisplay =
        false;                      // no message and no exception for an old version or a trusted login on connecting
    bool FIsReport4628 = false;     // report server error 4628
    bool FNoTransactions = false;   // count transactions, but send none
    bool FNoHandleBlocking = false; // clicks and messages are served while a statement runs
    bool FE2K = true;               // run JexWKS_CLIENT_DBCONNECT after connecting by data source
    bool FBailFromGrid = false;     // the grid that is loading stops at the next row
    QString FAppName;               // the application's name for the server
    QString FLogFileName;           // this connection's own message log; none when empty
    QString FUserName, FPassword, FDataSource; // the login
    unsigned FQueryTimeout;                    // seconds; 0: none
    float FQueryTimeoutMultiplier = 1;

    // --- Connecting ---
    void DSNConnect(const QString &dataSource, const QString &userName, const QString &password);
    void ConnectSADSN(const QString &dataSource, const QString &password);
    void ConnectTrusted(const QString &server, const QString &appName, const QString &database = {}); // else master
    void DriverConnect(const QString &connectionString, bool trustedAllowed = false, bool noMessages = false);
    bool Active() const { return FActive; }
    bool Lost() const { return FLost; } // the next statement connects again
    void SetActive(bool active); // connects again with the stored login; switching it off only marks the connection
    // 0 connected; 1 no answer, 2 refused, 3 trusted login where that is not allowed, 4 ODBC, 5 driver, 6 server too
    // old
    unsigned EarlyError() const { return FEarlyError; }
    void GetLoginInfo(const TJexDatabase &other);
    QString ConnectUserID() const; // the login for other components' connection strings: a blank with a trusted login

    // --- About the connection ---
    QString GetServerName() const;
    QString GetDatabaseName() const;
    QString GetInfoString(int code) const;
    QString GetHostID();            // the server's number for this connection: record locks carry it
    QStringList GetDSNList() const; // data sources that lead to a SQL Server or to the local one
    void SetConnectOption(int option, long long value);
    bool ExecutingAGrid() const { return FExecutingAGrid; }

    // --- Transactions: only the outermost level reaches the server. Use the class Transaction below. ---
    void BeginTransaction();
    void Commit();
    void RollBack();
    bool InTransaction() const { return FTransactionLevel > 0; }
    // Gives a variable another value, which it loses when the transaction fails: the number of a new record, say, which
    // the next try would take for a stored one.
    template <class T> void Assign(T &variable, std::type_identity_t<T> value)
    {
        if (InTransaction())
            FUndo.push_back([&variable, before = variable] { variable = before; });
        variable = std::move(value);
    }

    // --- One statement, a small answer ---
    QString ExecuteCommand(const QString &statement); // the first column of the first row; empty without one
    QString OKExecuteCommand(const QString &statement, const QString &delimiter = QStringLiteral(" ")); // its columns
    bool ExecuteDeleteCommand(const QString &statement);     // true when no row was affected
    bool ExecuteCommandSuccessFul(const QString &statement); // true when the driver reports a row count
    // True when there were any; else "value" takes what ExecuteCommand would answer.
    bool ExecuteCommandGetErrors(const QString &statement, TMessageList &errors, QString *value = nullptr);
    std::optional<QString> ExecuteCommandBool(const QString &statement); // none when it failed
    QString ExecuteCommandASynch(const QString &statement); // as ExecuteCommand, for scripts: never in the history
    int Insert(const QString &statement);                   // one row; answers the number that it got

    // --- Scripts: batches divided by lines "GO"; lines "--$MSG text" report progress ---
    using Progress = std::function<void(const QString &text)>;
    // With the output log, batches and their results go to the connection's message log and a failed batch does not end
    // the script: the answer is false then.
    bool RunScriptFileMsg(const QString &fileName, const Progress &progress, bool outputLog);
    // Runs the batches of a script's text, each as one statement. Raises ESQLError with the server's message at the
    // first that fails; onBatch is called before each with its number (from 1), its first line in the file and its
    // text.
    struct ScriptBatch {
        int Number;
        int Line;
        QString Text;
    };
    void ExecuteScript(const QString &script, const std::function<void(const ScriptBatch &)> &onBatch = {},
                       const Progress &progress = {});

    // --- A query's rows, read by the names of their columns. Queries whose columns aren't told apart: the lists below.
    std::vector<TNamedRow> Rows(const QString &statement);
    TNamedRow Row(const QString &statement); // the first one; without any its values are empty, and Found() is false
    void ForEachRow(const QString &statement, const std::function<void(const TNamedRow &)> &work); // for very many

    // --- A query's rows as lists. Trimmed: without blanks at the right. ---
    QStringList GetNColumnsToList(const QString &statement);    // every column of every row, trimmed
    QStringList GetNColumnsToListACH(const QString &statement); // the same with their blanks
    QStringList GetOneColumn(const QString &statement, int column, bool keepSpacing = false); // counted from 1
    QStringList GetArrayString(const QString &statement); // the columns of the first row; empty texts without a row
    QStringList GetNRowANDColToList(const QString &statement,
                                    QChar delimiter);            // a row an item, a delimiter behind each value
    QStringList GetNRowSetsToList(const QString &statement);     // rows of all results, columns padded
    QStringList GetSpecNRowSetsToList(const QString &statement); // every column of every row of all results
    NameValues GetNameValuesToList(const QString &statement,
                                   bool twoColumns);      // else: the columns' names with their values
    QByteArray GetBlobColumn(const QString &statement);   // column 1 of the last row
    QList<QStringList> GetRows(const QString &statement); // every row with its columns, trimmed

    // --- A query's rows into a file ---
    bool ExecuteToFile(const QString &statement, const QString &fileName, int pause = 0, int extraTries = 0,
                       bool noSizeCheck = false);
    void ExecuteToFileMultipleRowSets(const QString &statement, const QString &fileName);
    int ExecuteToFileDelimited(const QString &statement, const QString &fileName, QChar delimiter); // the lines written
    bool ExecuteAttachmentBlobToFile(const QString &attachmentId, const QString &fileName, const QString &folder);

    // --- A query's rows into a grid ---
    void AddMoreRowsToGrid(const QString &statement, GridTarget &grid);
    bool GetNColumns(const QString &statement, GridTarget &grid); // from row 0; true when a row came
    void GetNRSetsToGrid(const QString &statement, GridTarget &grid,
                         bool columnNames); // all results, one below another
    // The engine behind every stored-procedure grid.
    void ExecuteToGridEx(const QString &statement, GridTarget &grid, bool toolbar, bool domainFormat,
                         GridColumns &columns);

    // --- Configuration ---
    QString ConfigSysReadString(TSetting setting); // trimmed; empty when it does not exist
    bool ConfigSysYesNo(TSetting setting);
    QStringList ConfigSysValueList(TSetting setting);   // in upper case
    QString ConfigSysReadNamed(const QString &setting); // whose name is put together: of a user, of a cost centre
    bool TrainingDatabase();
    TEnumLoginMode LoginMode();
    bool UsingBranchSecurity();
    QString ReadWritePathConfigUserDSN(); // this connection's own local folder, ending with a slash

    // --- Rights, existence, record locks ---
    bool HasPrivilege(const QString &process);
    bool DoesTableRowExist(const QString &table, const QString &whereClause); // "column = value ..."
    // Locks a record against other workstations, or shows who has it and raises ESQLError.
    TLockHandle SQLCheckOut(const QString &table, const QString &id, int pauseSeconds = 0, int attempts = 1);
    void SQLCheckIn(const TLockHandle &lock); // does nothing for one that is not held

    // --- Errors and logs ---
    // Reads what the driver has to say about a statement, or about the connection; shows and raises what is an error.
    // False when it had nothing to say.
    bool CheckODBCError(void *statementHandle = nullptr, TMessageList *errors = nullptr) const;
    void LogMessage(const QString &text, const Progress &label = {}) const;
    void LogFileAppend(const QString &fileName, const QString &heading) const;
    void GetLoggingThreshold();
    void DO_SERVER_ADMIN_LOGGING(const QString &statement);
    QString SlowMarks(qint64 milliseconds) const;

    bool Connected() const { return FConnected; } // also while the connection is being set up

private:
    friend class TRow;
    friend class OneConnection;
    friend class Transaction;
    friend bool StoreInTransaction(TJexDatabase &, const std::function<bool(Transaction &)> &, bool);

    void Disconnect();
    void ReplaceLostConnection();
    bool ConnectsAgain();
    [[noreturn]] void TellOfLostConnection() const;
    bool TakeLock(const QString &table, const QString &id); // unless somebody has it
    void TakeLocksAgain(const QString &lostHost);
    bool VersionsSuffice(bool trustedAllowed, bool silent);
    void EndTransaction(const char *step, const char *count, const char *statement);
    void Undo(std::size_t from);
    void ExpectTransaction(); // raises when an error has ended the open one: further changes would stay alone
    QString FirstValue(const QString &statement, int callerId);
    long long AffectedRows(const QString &statement, int callerId);
    void WithHistoryCopy(const QString &statement, const std::function<void()> &work);
    void EachRow(const QString &statement, int callerId, bool allResults,
                 const std::function<void(const TRow &)> &work);

    void *FEnvironment = nullptr, *FConnection = nullptr; // ODBC handles
    bool FActive = false, FConnected = false, FIsTrusted = false, FExecutingAGrid = false;
    unsigned FEarlyError = 0;
    int FTransactionLevel = 0;
    std::vector<std::function<void()>> FUndo; // what the program takes back when the outermost transaction fails
    bool FCommits = false;                    // right now
    std::optional<bool> FFiltersBranches;
    mutable bool FTransactionMayBeOver = false; // after an error
    bool FTriesAgain = false;                   // after a deadlock, which isn't shown then
    mutable bool FLost = false;                 // the connection; the next statement makes another one
    std::function<void()> FConnectAgain;        // with the same login
    QElapsedTimer FSinceStatement, FSinceNoAnswer;
    int FStatements = 0; // that are open
    int FNeeded = 0;     // by work that can't go on with another connection
    QString FHostID, FLoggingCharacter;
    unsigned FLoggingThreshold = 0;
};

// The program's main connection.
extern TJexDatabase *db1;

// The query time-out of new connections in seconds.
extern unsigned DEFAULTQUERYTIMEOUT;

// Makes db1 and the logs; main() holds one from its first line to its last. At the end the record locks of this run are
// given back.
class DatabaseLayer
{
public:
    DatabaseLayer();
    ~DatabaseLayer();
};

// A transaction that rolls back unless it was committed: also when an exception passes through.
//
//     Transaction transaction(*db1);
//     transaction.OnRollback([this] { SetEmployeeID({}); });
//     ...
//     transaction.Commit();
class Transaction
{
public:
    explicit Transaction(TJexDatabase &database);
    ~Transaction();
    Transaction(const Transaction &) = delete;
    Transaction &operator=(const Transaction &) = delete;

    void Commit();
    void RollBack();
    // The last one runs first; also when this one was committed, and the one around it fails.
    void OnRollback(std::function<void()> undo) { FDatabase.FUndo.push_back(std::move(undo)); }

private:
    TJexDatabase &FDatabase;
    const std::size_t FUndoBegins;
    bool FOpen = true;
};

// Stores in a transaction of its own what `store` writes, unless that answers false. After a deadlock it is called
// again (unless `again` is false): what it has changed besides the database it takes back by OnRollback.
bool StoreInTransaction(TJexDatabase &database, const std::function<bool(Transaction &)> &store, bool again = true);

// No error dialogs of a connection while this lives; the errors are raised all the same.
class QuietErrors
{
public:
    explicit QuietErrors(TJexDatabase &database) : FDatabase(database), FBefore(database.FDisplayErrors)
    {
        FDatabase.FDisplayErrors = false;
    }
    ~QuietErrors() { FDatabase.FDisplayErrors = FBefore; }
    QuietErrors(const QuietErrors &) = delete;
    QuietErrors &operator=(const QuietErrors &) = delete;

private:
    TJexDatabase &FDatabase;
    bool FBefore;
};

// What is done while this lives needs what the connection holds on the server: it ends when the connection is lost.
class OneConnection
{
public:
    explicit OneConnection(TJexDatabase &database) : FDatabase(database) { ++FDatabase.FNeeded; }
    ~OneConnection() { --FDatabase.FNeeded; }
    OneConnection(const OneConnection &) = delete;
    OneConnection &operator=(const OneConnection &) = delete;

private:
    TJexDatabase &FDatabase;
};

// A record locked as long as this lives.
class RecordLock
{
public:
    RecordLock(TJexDatabase &database, const QString &table, const QString &id, int pauseSeconds = 0, int attempts = 1)
        : FDatabase(database), FLock(database.SQLCheckOut(table, id, pauseSeconds, attempts))
    {
    }
    ~RecordLock();
    RecordLock(const RecordLock &) = delete;
    RecordLock &operator=(const RecordLock &) = delete;

private:
    TJexDatabase &FDatabase;
    TLockHandle FLock;
};
