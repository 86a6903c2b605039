#include "localserver/language/Executor.h"

#include "localserver/language/AtEnd.h"
#include "localserver/language/Definitions.h"
#include "localserver/language/Parser.h"
#include "localserver/language/Running.h"
#include "localserver/language/Unit.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Sql.h"

#include <algorithm>

namespace korvelsql
{
namespace
{
constexpr int deepestLevel = 32;

// Errors that end the batch, and with it the transaction, even with XACT_ABORT OFF: failed conversions above all.
bool EndsBatch(int number)
{
    static constexpr int numbers[] = {235,  241,  242,  244,  245,  248, 295,  517,
                                      1205, 3609, 8114, 8169, 9436, 217, 3930, 1105};
    return std::find(std::begin(numbers), std::end(numbers), number) != std::end(numbers);
}

} // namespace

std::uint64_t Options::Key() const
{
    std::uint64_t key = dialect.ansiNulls | dialect.quotedIdentifier << 1 | dialect.ansiPadding << 2 |
                        ansiWarnings << 3 | concatNullYieldsNull << 4;
    key |= static_cast<std::uint64_t>(dateOrder[0] + 3 * dateOrder[1]) % 512 << 8;
    key |= static_cast<std::uint64_t>(dialect.rowCount) << 17;
    return key;
}

Executor::Executor(Connection &connection) : connection(connection), catalog(connection)
{
    RegisterFunctions(connection, *this);
    korvelsql::Execute(connection.Handle(), "PRAGMA foreign_keys = ON");
    ApplyOptions();
}

Executor::~Executor()
{
    transactions = 0;
    if (connection.InTransaction())
        connection.Rollback();
}

void Executor::Reset()
{
    if (transactions || connection.InTransaction())
        RollBackAll();
    DropTemporariesFrom(0);
    globalCursors.clear();
    identityInsert.clear();
    options = {};
    ApplyOptions();
    rowCount = errorNumber = fetchStatus = cursorRows = 0;
    lastIdentity = {};
}

std::string Executor::CurrentDatabase() const
{
    // A module's names belong to its own database.
    for (const Frame *at = frame; at; at = at->caller) {
        if (at->code && at->code->module && at->code->module->database != "master")
            return at->code->module->database;
        if (at->code && !at->code->module)
            break;
    }
    return connection.Database();
}

// Names in a module are those of its own schema.
std::string Executor::DefaultSchema(const std::string &database) const
{
    return frame && frame->code && frame->code->module ? "" : connection.DefaultSchema(database);
}

// ---------------------------------------------------------------- a batch

int Executor::Run(std::string_view text, std::span<Parameter> parameters, Results &output)
{
    connection.Continue();
    Results *const outerResults = std::exchange(results, &output);
    int returned = 0;
    try {
        returned = RunBatch(text, parameters);
    } catch (const Error &error) { // it did not compile
        const auto *located = dynamic_cast<const LocatedError *>(&error);
        errorNumber = error.number;
        ShowMessage(StateOf(error, located ? located->line : 1));
    } catch (const std::bad_alloc &) {
        ShowMessage({701, 17, 1, 1, "", "There is insufficient system memory to run this query."});
    }
    tryFrames.clear();
    handled.clear();
    runningTriggers.clear();
    insertingExecute = false;
    try {
        if (std::exchange(doomed, false) && transactions) { // nobody may leave it open
            RollBackAll();
            ShowMessage(
                {3998, 16, 1, 1, "",
                 "Uncommittable transaction is detected at the end of the batch. The transaction is rolled back."});
        }
    } catch (const Error &error) {
        ShowMessage(StateOf(error, 1));
    }
    results = outerResults;
    connection.SetStatus("AWAITING COMMAND", transactions);
    return returned;
}

int Executor::RunBatch(std::string_view text, std::span<Parameter> parameters)
{
    connection.SetStatus("EXECUTE", transactions);
    if (!connection.InTransaction())
        catalog.Refresh();
    if (const std::string &schema = connection.DefaultSchema(connection.Database()); schema != defaultSchema) {
        defaultSchema = schema;
        catalog.Forget();
    }
    Frame own;
    const AtEnd leave{[this, outer = frame] { frame = outer; }};
    own.code = Compile(text, &own.literals, parameters);
    for (const Parameter &parameter : parameters) // they are variables like those of the batch
        own.variables.push_back(parameter.value.IsNull()
                                    ? Value(parameter.type)
                                    : Convert(parameter.value, parameter.type, connection.GetSettings()));
    Enter(own);
    try {
        CheckAll(*own.code);
        RunBlock(own.code->statements);
    } catch (const BatchEnd &) {
    } catch (const ScopeEnd &) {
    } catch (const Error &error) {
        const auto *located = dynamic_cast<const LocatedError *>(&error);
        errorNumber = error.number;
        ShowMessage(StateOf(error, located ? located->line : frame->line));
    }
    for (std::size_t i = 0; i < parameters.size(); ++i)
        if (parameters[i].output)
            parameters[i].value = own.variables[i];
    for (const TablePtr &table : own.tables)
        if (table)
            DropTemporary(table);
    return own.returnValue.IsNull() ? 0 : static_cast<int>(own.returnValue.Int64());
}

// ---------------------------------------------------------------- frames

void Executor::Enter(Frame &inner)
{
    inner.caller = frame;
    if (frame) {
        inner.level = frame->level + 1; // a text counts like a procedure
        inner.depth = frame->depth + 1;
    }
    if (inner.level > deepestLevel)
        throw Error(217, "Maximum stored procedure, function, trigger, or view nesting level exceeded (limit " +
                             std::to_string(deepestLevel) + ").");
    frame = &inner;
    Code &code = *inner.code;
    const std::size_t given = inner.variables.size();
    if (code.checkedStamp != catalog.Stamp()) {
        Binder binder(*this, options.dialect);
        for (Code::Known &known : code.variables) {
            if (!known.type.IsGiven())
                continue;
            known.ofType = FindTableType(known.type);
            known.table = known.ofType.get();
            known.variable.isTable = known.table != nullptr;
            if (!known.table)
                known.variable.type = binder.FindType(known.type, TypePlace::Declaration);
        }
    }
    inner.variables.resize(code.variables.size());
    inner.tables.resize(code.variables.size());
    for (std::size_t i = given; i < code.variables.size(); ++i) {
        const Code::Known &known = code.variables[i];
        if (known.table && !inner.tables[i])
            inner.tables[i] = CreateTemporary(known.name, *known.table, true);
        else
            inner.variables[i] = Value(known.variable.type);
    }
}

// ---------------------------------------------------------------- flow

Executor::Flow Executor::RunBlock(const Block &statements)
{
    std::size_t at = 0;
    const auto findLabel = [&] {
        for (at = 0; at < statements.size(); ++at)
            if (ContainsLabel(*statements[at], frame->jump))
                return true;
        return false;
    };
    if (!frame->jump.empty() && !findLabel())
        return Flow::Goto;
    while (at < statements.size()) {
        const Flow flow = RunStatement(*statements[at]);
        if (flow == Flow::Goto) {
            if (!findLabel())
                return flow;
            continue;
        }
        if (flow != Flow::Next)
            return flow;
        ++at;
    }
    return Flow::Next;
}

Executor::Flow Executor::RunStatement(const Statement &statement)
{
    frame->line = statement.line;
    Frame *const here = frame;
    try {
        if (connection.IsCancelled())
            throw connection.ErrorOf(SQLITE_INTERRUPT);
        return Dispatch(statement);
    } catch (const DefinitionsChanged &) {
        frame = here;
        return RunStatement(statement);
    } catch (const Error &error) {
        frame = here;
        Handle(error, statement.line);
    }
    return Flow::Next;
}

// While a GOTO is on its way, only what may hold its label is entered.
Executor::Flow Executor::FollowJump(const Statement &statement)
{
    switch (statement.kind) {
    case StatementKind::Label:
        frame->jump.clear();
        return Flow::Next;
    case StatementKind::If: {
        const auto &branch = statement.As<IfStatement>();
        return RunStatement(ContainsLabel(*branch.body, frame->jump) ? *branch.body : *branch.otherwise);
    }
    case StatementKind::While:
        return RunWhile(statement.As<IfStatement>());
    case StatementKind::Block:
        return RunBlock(statement.As<BlockStatement>().body);
    case StatementKind::Try:
        return RunTry(statement.As<BlockStatement>());
    default:
        return Flow::Next;
    }
}

// Under SET NOEXEC nothing runs but what ends it, under SET FMTONLY what gives rows as well.
bool Executor::IsLeftOut(const Statement &statement) const
{
    if (statement.kind == StatementKind::SetOption)
        return false;
    const bool givesRows = statement.kind == StatementKind::Select || statement.kind == StatementKind::Execute ||
                           statement.kind == StatementKind::Block;
    return options.noExec || (options.formatOnly && !givesRows);
}

Executor::Flow Executor::Dispatch(const Statement &statement)
{
    if (!frame->jump.empty())
        return FollowJump(statement);
    if (IsLeftOut(statement))
        return Flow::Next;
    const auto done = [&](int rows = -1) {
        errorNumber = 0;
        if (rows >= 0)
            rowCount = rows;
        return Flow::Next;
    };
    if (options.showPlan && ShowPlan(statement))
        return done(1);
    switch (statement.kind) {
    case StatementKind::Select: {
        const auto &select = statement.As<SelectStatement>();
        if (select.query->into.IsGiven())
            SelectInto(select);
        else
            Select(select);
        return done();
    }
    case StatementKind::Insert:
        Insert(statement.As<InsertStatement>());
        return done();
    case StatementKind::Update:
    case StatementKind::Delete:
        Change(statement.As<ChangeStatement>());
        return done();
    case StatementKind::Merge:
        Merge(statement.As<MergeStatement>());
        return done();
    case StatementKind::Truncate:
        Truncate(statement.As<TruncateStatement>());
        return done(0);
    case StatementKind::Declare:
        return SetDeclared(statement.As<DeclareStatement>()) ? done(1) : Flow::Next;
    case StatementKind::SetVariable:
        SetVariable(statement.As<SetVariableStatement>());
        return done(1);
    case StatementKind::SetOption:
        SetOption(statement.As<SetOptionStatement>());
        return done(0);
    case StatementKind::If: {
        const auto &branch = statement.As<IfStatement>();
        const bool holds = Holds(statement);
        done(0);
        if (holds)
            return RunStatement(*branch.body);
        return branch.otherwise ? RunStatement(*branch.otherwise) : Flow::Next;
    }
    case StatementKind::While:
        return RunWhile(statement.As<IfStatement>());
    case StatementKind::Block:
        return RunBlock(statement.As<BlockStatement>().body);
    case StatementKind::Try:
        return RunTry(statement.As<BlockStatement>());
    case StatementKind::Break:
        return Flow::Break;
    case StatementKind::Continue:
        return Flow::Continue;
    case StatementKind::Goto:
        frame->jump = statement.As<WordStatement>().word;
        return Flow::Goto;
    case StatementKind::Label:
    case StatementKind::Ignored:
        return Flow::Next;
    case StatementKind::Return:
        Return(statement.As<ValuesStatement>());
        return Flow::Return;
    case StatementKind::WaitFor:
        WaitFor(statement.As<ValuesStatement>());
        return done(0);
    case StatementKind::Print:
        Print(statement.As<ValuesStatement>());
        return done(0);
    case StatementKind::RaisError:
        RaisError(statement.As<ValuesStatement>());
        return Flow::Next;
    case StatementKind::Throw:
        Throw(statement.As<ValuesStatement>());
        return Flow::Next;
    case StatementKind::Execute:
        Execute(statement.As<ExecuteStatement>());
        return Flow::Next;
    case StatementKind::Use: {
        const std::string &name = statement.As<WordStatement>().word;
        connection.Use(name);
        ShowMessage({5701, 0, 2, statement.line, "", "Changed database context to '" + connection.Database() + "'."});
        return done(0);
    }
    case StatementKind::BeginTransaction:
        if (options.implicitTransactions && transactions == 0) // it is within the one that begins by itself
            Begin();
        Begin();
        if (transactions == 1)
            transactionName = NameOf(statement.As<WordStatement>());
        return done(0);
    case StatementKind::Commit:
        Commit();
        return done(0);
    case StatementKind::Rollback:
        Rollback(NameOf(statement.As<WordStatement>()));
        return done(0);
    case StatementKind::Save:
        Save(NameOf(statement.As<WordStatement>()));
        return done(0);
    case StatementKind::DeclareCursor:
        DeclareCursor(statement.As<CursorStatement>());
        return done();
    case StatementKind::OpenCursor:
        OpenCursor(statement.As<CursorStatement>());
        return done();
    case StatementKind::FetchCursor:
        Fetch(statement.As<CursorStatement>());
        return done();
    case StatementKind::CloseCursor:
    case StatementKind::DeallocateCursor:
        CloseCursor(statement.As<CursorStatement>(), statement.kind == StatementKind::DeallocateCursor);
        return done(0);
    default:
        Definitions(*this).Run(statement);
        return done(0);
    }
}

// Of what reads or changes rows; all else runs.
bool Executor::ShowPlan(const Statement &statement)
{
    const bool hasPlan = statement.kind == StatementKind::Select || statement.kind == StatementKind::Update ||
                         statement.kind == StatementKind::Delete || statement.kind == StatementKind::Merge ||
                         (statement.kind == StatementKind::Insert && !statement.As<InsertStatement>().execute);
    if (!hasPlan)
        return false;
    const std::shared_ptr<Plan> plan = PlanToRun(statement);
    Permit(*plan);
    ResultColumn column;
    column.name = "StmtText";
    column.type = Type(TypeId::NVarChar, Type::max);
    results->Columns({column});
    for (const std::string *sql : {&plan->main.sql, &plan->write.sql})
        if (!sql->empty())
            results->Row(std::vector{Value::Text(*sql)});
    results->EndRows();
    return true;
}

Executor::Flow Executor::RunWhile(const IfStatement &statement)
{
    while (!frame->jump.empty() || Holds(statement)) {
        rowCount = errorNumber = 0;
        const Flow flow = RunStatement(*statement.body);
        if (flow == Flow::Break)
            break;
        if (flow != Flow::Next && flow != Flow::Continue)
            return flow;
        if (connection.IsCancelled())
            throw connection.ErrorOf(SQLITE_INTERRUPT);
    }
    return Flow::Next;
}

Executor::Flow Executor::RunTry(const BlockStatement &statement)
{
    Frame *const here = frame;
    const bool intoHandler = !frame->jump.empty() && !ContainsLabel(statement.body, frame->jump);
    const auto outerTries = tryFrames;
    const std::size_t outerTriggers = runningTriggers.size();
    if (!intoHandler) {
        tryFrames.push_back(frame);
        try {
            const Flow flow = RunBlock(statement.body);
            tryFrames = outerTries;
            return flow;
        } catch (const Caught &caught) {
            tryFrames = outerTries;
            if (caught.notIn == here)
                throw;
            frame = here;
            runningTriggers.resize(outerTriggers);
            errorNumber = caught.error.number;
            handled.push_back(caught.error);
        } catch (...) {
            tryFrames = outerTries;
            throw;
        }
    }
    const std::size_t depth = handled.size();
    try {
        const Flow flow = RunBlock(statement.handler);
        if (!intoHandler)
            handled.resize(depth - 1);
        return flow;
    } catch (...) {
        if (!intoHandler)
            handled.resize(depth - 1);
        throw;
    }
}

// ---------------------------------------------------------------- errors

ErrorState Executor::StateOf(const Error &error, int line) const
{
    ErrorState state{error.number, error.severity, error.state, line, "", error.text};
    if (const auto *inner = dynamic_cast<const CallError *>(&error)) {
        state.line = inner->line;
        state.procedure = inner->procedure;
        return state;
    }
    const Frame *running = frame;
    while (running && !running->code)
        running = running->caller;
    if (running && running->code->module)
        state.procedure = running->code->module->name;
    return state;
}

void Executor::ShowMessage(const ErrorState &error)
{
    Message message;
    message.number = error.number;
    message.severity = error.severity;
    message.state = error.state;
    message.line = error.line;
    message.procedure = error.procedure;
    message.text = error.message;
    results->Show(message);
}

void Executor::Handle(const Error &error, int line)
{
    const auto *located = dynamic_cast<const LocatedError *>(&error);
    const bool cancelled = connection.IsCancelled();
    ErrorState state = StateOf(error, located ? located->line : line);
    errorNumber = error.number;
    rowCount = 0;
    if (cancelled) {
        ShowMessage(state);
        if (options.xactAbort && transactions)
            RollBackAll();
        throw BatchEnd();
    }
    // What does not compile is no matter for a TRY in the same text.
    if (located && error.number != 544 && error.number != 545 && error.number != 8101) {
        const bool outside =
            std::any_of(tryFrames.begin(), tryFrames.end(), [&](const Frame *at) { return at != frame; });
        if (outside)
            throw Caught{state, frame};
        ShowMessage(state);
        if (!options.xactAbort)
            throw ScopeEnd();
        if (transactions)
            RollBackAll();
        throw BatchEnd();
    }
    const bool ends = options.xactAbort || EndsBatch(error.number) || error.severity >= 20;
    Raise(std::move(state), ends, ends);
}

// Hands an error to the CATCH block around, or to the caller of the batch.
void Executor::Raise(ErrorState error, bool endsBatch, bool rollsBack)
{
    errorNumber = error.number;
    if (!tryFrames.empty()) {
        if (rollsBack && transactions)
            doomed = true;
        throw Caught{std::move(error)};
    }
    ShowMessage(error);
    if (rollsBack && transactions)
        RollBackAll();
    if (endsBatch)
        throw BatchEnd();
}

// ---------------------------------------------------------------- values

std::vector<Value> Executor::Evaluate(Plan &plan)
{
    Permit(plan);
    Running running(*this, plan.main, &plan);
    running.Step();
    std::vector<Value> values;
    for (std::size_t i = 0; i < plan.main.types.size(); ++i)
        values.push_back(running.Column(static_cast<int>(i)));
    return values;
}

bool Executor::SetDeclared(const DeclareStatement &statement)
{
    if (std::none_of(statement.variables.begin(), statement.variables.end(),
                     [](const auto &variable) { return variable.value != nullptr; }))
        return false;
    const auto plan = PlanToRun(statement);
    const std::vector<Value> values = Evaluate(*plan);
    std::size_t next = 0;
    for (const auto &variable : statement.variables)
        if (variable.value)
            frame->variables[static_cast<std::size_t>(frame->code->byName[LowerCase(variable.name)])] = values[next++];
    return true;
}

void Executor::SetVariable(const SetVariableStatement &statement)
{
    const auto plan = PlanToRun(statement);
    Value value = Evaluate(*plan)[0];
    frame->variables[static_cast<std::size_t>(FindVariable(statement.name)->slot)] = std::move(value);
}

bool Executor::Holds(const Statement &statement)
{
    const auto plan = PlanToRun(statement);
    Permit(*plan);
    Running running(*this, plan->main, plan.get());
    return running.Step() && sqlite3_column_int(running.Statement(), 0) == 1;
}

void Executor::Return(const ValuesStatement &statement)
{
    if (statement.values.empty())
        return;
    const auto plan = PlanToRun(statement);
    frame->returnValue = Evaluate(*plan)[0];
    if (frame->code->module && frame->returnValue.IsNull() &&
        frame->code->definition->what == ModuleStatement::What::Procedure)
        frame->returnValue = Value::Int(0);
}

} // namespace korvelsql
