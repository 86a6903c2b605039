// Runs compiled batches, procedures, functions and triggers for one session.
#pragma once

#include "localserver/Results.h"
#include "localserver/language/Binder.h"
#include "localserver/language/Lexer.h"
#include "localserver/language/Plan.h"

#include <list>
#include <map>
#include <set>
#include <unordered_map>

namespace korvelsql
{
class Connection;
struct SystemProcedure;

// SET options. A procedure gives them back as it found them.
struct Options {
    Dialect dialect;
    bool ansiWarnings = true, arithAbort = false, concatNullYieldsNull = true; // copied into the connection's Settings
    bool noCount = false;
    bool xactAbort = false;
    bool implicitTransactions = false;
    bool noExec = false, formatOnly = false;
    bool showPlan = false; // what SQLite is given for a statement, in place of its rows
    int dateFirst = 7;
    std::array<char, 3> dateOrder = {'m', 'd', 'y'};
    std::uint64_t Key() const; // of all that compiled statements depend on
};

// A text with all that was found out about it.
struct Code {
    struct Known {
        Variable variable;
        std::string name;
        int declaredBy = -1; // statement that declares it: known only after it
        TypeName type;       // looked up again when the catalogue changes
        const TableDef *table = nullptr;
        std::shared_ptr<const TableDef> ofType; // table, when it has a type of its own
    };
    Block statements;
    std::vector<Known> variables;
    std::unordered_map<std::string, int> byName; // in lower case
    std::vector<std::shared_ptr<Plan>> plans;    // by Statement::index
    std::vector<std::uint64_t> planOptions;
    std::unique_ptr<ModuleStatement> definition; // of a module
    ModulePtr module;
    std::uint64_t checkedStamp = 0; // the catalogue for which all statements were compiled
    std::size_t parameterCount = 0;
    std::string text;
    std::set<std::string> madeTables; // #tables that it makes itself, in lower case
};

struct ErrorState {
    int number = 0, severity = 0, state = 0, line = 0;
    std::string procedure, message;
};

// A called text or procedure that does not compile: for the caller an error like any other.
struct CallError : Error {
    CallError(const Error &error, int line, std::string procedure)
        : Error(error), line(line), procedure(std::move(procedure))
    {
    }
    int line;
    std::string procedure;
};

// What a trigger sees as inserted and deleted; also what OUTPUT reads.
struct RowChanges {
    TablePtr table;
    std::vector<std::vector<Value>> inserted, deleted;
    std::vector<int> columns; // ids of the columns that were set
    StatementKind kind = StatementKind::Insert;
    std::vector<const char *> actions;      // of MERGE, for $action
    std::vector<std::vector<Value>> beside; // columns of other tables, for OUTPUT
};

struct Cursor {
    std::string name;
    std::vector<ResultColumn> columns;
    Sentence query;
    std::vector<Value> parameters; // as they were when it was declared
    std::vector<std::vector<Value>> rows;
    std::vector<TablePtr> keyTables; // the last values of each row are rowids of these
    Sentence again;                  // one row, read anew
    bool isOpen = false, isStatic = false, scroll = false;
    std::int64_t position = 0; // 0 before the first row
};

// A batch, procedure, function, trigger or text while it runs.
struct Frame {
    Frame *caller = nullptr;
    std::shared_ptr<Code> code;
    std::vector<Value> variables;
    std::vector<TablePtr> tables; // by variable slot
    std::vector<Value> literals;  // lifted out of the text
    int level = 0;                // @@NESTLEVEL
    int depth = 0;                // texts count here too: how long a temporary table lives
    Value returnValue;
    Value identity; // SCOPE_IDENTITY()
    RowChanges *changed = nullptr;
    std::vector<TablePtr> lent; // tables that belong to the caller
    int line = 1;
    std::map<std::string, std::shared_ptr<Cursor>> cursors;
    std::string jump; // the label that a GOTO looks for
    int statement = -1;
    bool isFunction = false;
};

class Executor : public Surroundings
{
public:
    explicit Executor(Connection &connection);
    ~Executor() override;

    int Run(std::string_view batch, std::span<Parameter> parameters, Results &results);
    std::vector<ResultColumn> Describe(std::string_view batch, std::span<const Parameter> parameters);
    std::vector<ResultColumn> DescribeParameters(std::string_view batch, std::span<const std::string> names);
    void Reset();
    const Options &GetOptions() const { return options; }

    // ---- Surroundings
    Connection &GetConnection() override { return connection; }
    Catalog &GetCatalog() override { return catalog; }
    std::string CurrentDatabase() const override;
    std::string DefaultSchema(const std::string &database) const override;
    std::optional<Variable> FindVariable(std::string_view name) override;
    TablePtr FindTemporary(std::string_view name) override;
    TablePtr TriggerTable() override;
    std::shared_ptr<RowSource> TriggerRows(bool inserted) override;
    bool GoesToTrigger(const Table &table, StatementKind change) const override;
    std::shared_ptr<RowSource> ChangedRows() override;
    std::shared_ptr<RowSource> FunctionRows(const ModulePtr &function, const std::vector<Type> &parameters) override;
    const ModuleStatement &Parsed(const Module &module) override;
    std::shared_ptr<RowSource> TemporaryTables(bool columns) override;
    int Register(const std::shared_ptr<RowSource> &source) override;
    bool IdentityInsert(const Table &table) override;

    // ---- for the functions that SQLite calls
    std::shared_ptr<RowSource> RowsById(int id);
    Frame &Current() { return *frame; }
    Value CallFunction(const ModulePtr &function, std::span<sqlite3_value *const> arguments);
    void CallTableFunction(const ModulePtr &function, std::span<const Value> arguments, const RowSource::Emit &emit);
    Value NextIdentity(const Value *given);
    std::int64_t NextRowVersion();
    void TakeCascaded(std::size_t change, std::size_t position, std::span<sqlite3_value *const> values);
    std::int64_t CursorRow(const std::string &cursor, int table); // WHERE CURRENT OF
    Value IdentityOf(std::string_view table);
    std::shared_ptr<Cursor> FindCursor(const std::string &name);

    // ---- state that @@x and functions tell
    int rowCount = 0;
    int errorNumber = 0;
    int fetchStatus = 0;
    int cursorRows = 0;
    int transactions = 0; // @@TRANCOUNT
    bool doomed = false;  // it can only be rolled back
    Value lastIdentity;
    Value newIdentity;               // of the INSERT that runs
    std::vector<ErrorState> handled; // errors of the CATCH blocks that are running
    std::exception_ptr pending;      // thrown in a function that SQLite called

private:
    friend class Definitions; // CREATE, ALTER, DROP: Definitions.h
    friend class SystemCalls; // system procedures: SystemCalls.h
    enum class Flow : uint8_t { Next, Break, Continue, Return, Goto };

    // Carries an error to its CATCH block.
    struct Caught {
        ErrorState error;
        const Frame *notIn = nullptr; // a text that does not compile can't catch that
    };
    struct BatchEnd {
    }; // after the error was shown
    struct ScopeEnd {
    }; // the same for a procedure or text; its caller goes on

    // ---- compiling
    std::shared_ptr<Code> Compile(std::string_view text, std::vector<Value> *literals,
                                  std::span<const Parameter> parameters);
    std::shared_ptr<Code> CompileModule(const ModulePtr &module);
    void MakesTable(Code &code, const ObjectName &name, int line);
    void Collect(Code &code, const Block &statements);
    void Collect(Code &code, const Statement &statement);
    int Declare(Code &code, const std::string &name, const TypeName &type, const TableDef *table, int statement,
                int line);
    void CheckAll(Code &code);
    void Compiling(const std::function<void()> &work); // of a called text: turns its errors into CallError
    void Check(const Block &statements);
    void Check(const Statement &statement);
    std::shared_ptr<Plan> PlanFor(const Statement &statement,
                                  const std::function<std::unique_ptr<Plan>(Binder &)> &make);
    std::shared_ptr<Plan> PlanOf(const Statement &statement);    // of one that has no choice
    std::shared_ptr<Plan> PlanToRun(const Statement &statement); // for what the variables hold now
    std::unique_ptr<Plan> Bound(const Statement &statement, const Premises *premises,
                                const std::function<std::unique_ptr<Plan>(Binder &)> &make);
    std::unique_ptr<Plan> MakePlan(const Statement &statement, Binder &binder);
    bool IsCurrent(const Plan &plan, std::uint64_t options);

    // ---- running
    int RunBatch(std::string_view text, std::span<Parameter> parameters);
    void Enter(Frame &inner);
    class Visit; // a frame with its settings, undone at the end
    Flow RunBlock(const Block &statements);
    Flow RunStatement(const Statement &statement);
    Flow Dispatch(const Statement &statement);
    Flow FollowJump(const Statement &statement);
    bool IsLeftOut(const Statement &statement) const;
    bool ShowPlan(const Statement &statement);
    Flow RunTry(const BlockStatement &statement);
    Flow RunWhile(const IfStatement &statement);
    void Handle(const Error &error, int line);
    void Raise(ErrorState error, bool endsBatch, bool rollsBack);
    void ShowMessage(const ErrorState &error);
    ErrorState StateOf(const Error &error, int line) const;

    std::vector<Value> Evaluate(Plan &plan);
    bool SetDeclared(const DeclareStatement &statement); // false: none of its variables has a value
    void SetVariable(const SetVariableStatement &statement);
    bool Holds(const Statement &statement);
    void Select(const SelectStatement &statement);
    bool ComesSoon(Plan &plan);
    void SelectInto(const SelectStatement &statement);
    void Insert(const InsertStatement &statement);
    void InsertExecute(const InsertStatement &statement);
    void Change(const ChangeStatement &statement);
    void Merge(const MergeStatement &statement);
    struct Merged;        // a row that a MERGE writes
    struct MergedChanges; // what triggers and OUTPUT are told of them
    std::vector<Merged> ReadMerged(Plan &plan);
    bool LeaveMergedKeys(const Plan &plan, const std::vector<Merged> &rows); // false: no row has another key now
    void WriteMerged(Plan &plan, const Merged &row, MergedChanges &changes);
    void TakeIdentity(const Table &table);
    std::int64_t ChangeRows(Plan &plan, Sentence &read, RowChanges &changed);
    void LeaveKeys(const Table &table, const std::vector<int> &changed, const std::vector<std::int64_t> &rows);
    void RearrangeKeys(Plan &plan, std::vector<std::vector<Value>> &rows);
    void Truncate(const TruncateStatement &statement);
    void FireTriggers(RowChanges &changed, bool insteadOf);
    // What inserted and deleted look like; views have INSTEAD OF triggers alone.
    static TablePtr TriggeredTable(const ObjectPtr &object, bool insteadOf);
    void RunOutput(Plan &plan, RowChanges &changed);
    void CheckView(Plan &plan, std::int64_t row);
    void Permit(const Plan &plan);
    bool OwnerAnswers(const std::string &database) const;
    void Permit(const std::string &database, std::string_view object, const char *right);

    void SetOption(const SetOptionStatement &statement);
    void SetOptionNamed(const std::string &option, const Value &value, const SetOptionStatement &statement);
    void SetIdentityInsert(const ObjectName &name, bool on);
    void ApplyOptions();
    void RaisError(const ValuesStatement &statement);
    void Throw(const ValuesStatement &statement);
    void Print(const ValuesStatement &statement);
    void WaitFor(const ValuesStatement &statement);
    void Return(const ValuesStatement &statement);

    // ---- calls
    void Execute(const ExecuteStatement &statement);
    void ExecuteText(const ExecuteStatement &statement);
    std::vector<Parameter> GivenArguments(const ExecuteStatement &statement, std::vector<TablePtr> &tables);
    ObjectName CalledName(const ExecuteStatement &statement);
    int CallSystemProcedure(const SystemProcedure &system, const ObjectName &name, std::span<Parameter> arguments);
    Value Argument(const ExecuteStatement &statement, std::size_t number);
    void RunText(const std::string &text, std::span<Parameter> parameters);
    int CallProcedure(const ModulePtr &procedure, std::span<Parameter> arguments, std::span<const TablePtr> tables);
    Value CallScalar(const ModulePtr &function, std::span<Parameter> arguments);
    Value RunFunction(const ModulePtr &function, std::vector<Value> values);
    std::vector<Value> MatchArguments(const std::string &name, const std::vector<ParameterDef> &parameters,
                                      const std::vector<Type> &types, std::span<Parameter> arguments,
                                      std::vector<int> &places);

    // ---- transactions
    void Begin();
    void Commit();
    void Rollback(const std::string &name);
    void Save(const std::string &name);
    void RollBackAll();
    void BeginWriting(const std::string &database);
    void FlushIdentities();
    void ForgetIdentities();
    std::string NameOf(const WordStatement &statement);
    struct Unit;    // one statement's changes: all or none
    class Cascades; // what they take along

    // ---- cursors
    void DeclareCursor(const CursorStatement &statement);
    void OpenCursor(const CursorStatement &statement);
    void Fetch(const CursorStatement &statement);
    void CloseCursor(const CursorStatement &statement, bool deallocate);
    std::shared_ptr<Cursor> FindCursor(const CursorStatement &statement);

    // ---- temporary tables
    struct Temporary {
        std::string name; // in lower case
        TablePtr table;
        int level;
    };
    std::shared_ptr<const TableDef> FindTableType(const TypeName &type); // none: it is no type of tables
    TablePtr CreateTemporary(const std::string &name, const TableDef &definition, bool variable);
    void DropTemporary(const TablePtr &table);
    void DropTemporariesFrom(int level);
    void ReplaceTemporary(const TablePtr &table); // by its changed definition
    void RestoreTemporaries(std::vector<Temporary> before);
    bool EmptyTemporary(const Table &table); // false: a rollback took it
    void IndexTemporary(const TablePtr &table, const std::string &column);
    int LevelOf(std::string_view name) const;
    void CheckTemporaryName(const std::string &name, const std::vector<std::string> &columns) const; // 2714

    class TableVariables; // over a rollback

    // A prepared sentence while it runs.
    class Running;
    Error ErrorOf(int code, const Plan *plan);
    Error ConstraintError(int code, const std::string &text, const Plan *plan);
    std::string BrokenKey(const Plan &plan, const std::string &verb);
    struct KeyAtRisk;
    std::vector<KeyAtRisk> KeysAtRisk(const Plan &plan, const std::string &verb);
    bool IsBroken(const KeyAtRisk &key);
    // The same error with the key that was there already.
    Error WithDuplicate(const Error &error, const InsertStatement &statement);
    Error WithDuplicate(const Error &error, const Table &table, const std::function<Value(const Column &)> &valueOf);

    Connection &connection;
    Catalog catalog;
    std::string defaultSchema; // for which statements were compiled
    Options options;
    Results *results = nullptr;
    Frame *frame = nullptr;
    int activeSentences = 0;
    std::vector<const Frame *> tryFrames;

    std::unordered_map<std::string, std::shared_ptr<Code>> batches;
    std::unordered_map<std::string, std::shared_ptr<Code>> modules; // by "database.id"
    std::unordered_map<const Module *, std::pair<ModulePtr, std::unique_ptr<ModuleStatement>>> parsed;
    std::unordered_map<int, std::weak_ptr<RowSource>> sources;
    int lastSource = 0;

    std::vector<Temporary> temporaries;
    std::map<ModulePtr, std::shared_ptr<const TableDef>> tableTypes;
    std::vector<TablePtr> pool;       // tables that wait for the next call; a rollback may have taken or filled them
    std::set<std::string> ownIndexes; // on #tables, made to search them
    int lastTemporary = 0;            // of names
    int lastTemporaryId = 0;          // object ids, below 0

    struct Savepoint {
        std::string name;   // as given; empty for an inner BEGIN TRANSACTION
        std::string sqlite; // empty until something is written
        std::vector<Temporary> temporaries;
    };
    std::vector<Savepoint> savepoints;
    std::string transactionName;
    std::vector<Temporary> temporariesBefore;
    int lastSavepoint = 0;
    std::uint64_t catalogBefore = 0; // its stamp when SQLite's transaction began
    bool rolledBack = false;         // told to a running trigger's statement

    struct IdentityState {
        std::optional<std::int64_t> last;
        bool changed = false;
    };
    std::map<std::pair<std::string, int>, IdentityState> identities; // by database and table
    IdentityState *identity = nullptr;                               // of the INSERT that runs
    const Column *identityColumn = nullptr;
    std::string identityInsert; // "database.table" of SET IDENTITY_INSERT ON
    std::int64_t rowVersion = 0;

    std::map<std::string, std::shared_ptr<Cursor>> globalCursors;
    RowChanges *outputRows = nullptr;
    Cascades *cascades = nullptr; // taking note
    std::vector<int> runningTriggers;
    bool insertingExecute = false;
    std::string brokenIndex;          // of the last duplicate key
    int loops = 0;                    // around the statement that Collect looks at
    std::vector<const Block *> tries; // the same of TRY and CATCH
    std::map<std::string, ResultColumn, std::less<>> *parameterGuesses = nullptr;
    // While a text is checked before it runs: #tables of these names aren't there yet, whatever its caller has.
    const std::set<std::string> *comingTables = nullptr;
};

bool ContainsLabel(const Statement &statement, std::string_view label); // for GOTO
bool ContainsLabel(const Block &statements, std::string_view label);

// Makes the functions that the binder writes known to SQLite.
void RegisterFunctions(Connection &connection, Executor &executor);

} // namespace korvelsql
