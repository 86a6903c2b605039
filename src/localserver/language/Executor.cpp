#include "localserver/language/Executor.h"

#include "localserver/language/Definitions.h"
#include "localserver/language/Parser.h"
#include "localserver/language/Running.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Sql.h"

#include <algorithm>

namespace korvelsql
{

namespace
{

constexpr int deepestLevel = 32;
constexpr std::size_t mostBatches = 400;

// Errors that end the batch, and with it the transaction, even with XACT_ABORT OFF: failed conversions above all.
bool EndsBatch(int number)
{
    static constexpr int numbers[] = {235,  241,  242,  244,  245,  248, 295,  517,
                                      1205, 3609, 8114, 8169, 9436, 217, 3930, 1105};
    return std::find(std::begin(numbers), std::end(numbers), number) != std::end(numbers);
}

// What is only known when the statement's turn comes.
bool IsLate(int number)
{
    return number == 208 || number == 4121 || number == 544 || number == 545 || number == 8101;
}

bool ContainsLabel(const Statement &statement, std::string_view label);

bool ContainsLabel(const Block &statements, std::string_view label)
{
    return std::any_of(statements.begin(), statements.end(),
                       [&](const StatementPtr &statement) { return ContainsLabel(*statement, label); });
}

bool ContainsLabel(const Statement &statement, std::string_view label)
{
    switch (statement.kind) {
    case StatementKind::Label:
        return SameWord(static_cast<const WordStatement &>(statement).word, label);
    case StatementKind::If:
    case StatementKind::While: {
        const auto &branch = static_cast<const IfStatement &>(statement);
        return ContainsLabel(*branch.body, label) || (branch.otherwise && ContainsLabel(*branch.otherwise, label));
    }
    case StatementKind::Block:
    case StatementKind::Try: {
        const auto &block = static_cast<const BlockStatement &>(statement);
        return ContainsLabel(block.body, label) || ContainsLabel(block.handler, label);
    }
    default:
        return false;
    }
}

} // namespace

std::uint32_t Options::Key() const
{
    std::uint32_t key = dialect.ansiNulls | dialect.quotedIdentifier << 1 | dialect.ansiPadding << 2 |
                        ansiWarnings << 3 | concatNullYieldsNull << 4;
    key |= static_cast<std::uint32_t>(dateOrder[0] + 3 * dateOrder[1]) % 512 << 8;
    key |= static_cast<std::uint32_t>(dialect.rowCount % 30011) << 17;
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

// ---------------------------------------------------------------- compiling

namespace
{

// Literals after a comparison and in VALUES are taken out, so that statements that differ in them alone share a plan.
bool LiftLiterals(std::string_view text, std::vector<Token> &tokens, std::vector<Value> &literals, std::string &key)
{
    int valuesDepth = -1, depth = 0;
    for (const Token &token : tokens)
        if (token.kind == TokenKind::Word && (SameWord(token.word, "CREATE") || SameWord(token.word, "ALTER") ||
                                              SameWord(token.word, "GROUP") || SameWord(token.word, "DROP")))
            return false;
    std::size_t done = 0;
    key.reserve(text.size() + 16);
    for (std::size_t i = 0; i < tokens.size(); ++i) {
        Token &token = tokens[i];
        if (token.kind == TokenKind::Sign) {
            depth += token.word == "(";
            depth -= token.word == ")";
            if (depth <= valuesDepth && !(token.word == "," || token.word == ")"))
                valuesDepth = -1;
        } else if (token.kind == TokenKind::Word && SameWord(token.word, "VALUES")) {
            valuesDepth = depth;
        }
        const bool isLiteral =
            token.kind == TokenKind::Text || token.kind == TokenKind::Number || token.kind == TokenKind::Binary;
        if (!isLiteral || i == 0 || literals.size() >= 200)
            continue;
        const Token &before = tokens[i - 1];
        if (before.kind != TokenKind::Sign)
            continue;
        const bool compared = before.word == "=" || before.word == "<" || before.word == ">" || before.word == "<=" ||
                              before.word == ">=" || before.word == "<>";
        const bool listed = valuesDepth >= 0 && depth == valuesDepth + 1 && (before.word == "(" || before.word == ",");
        const Token &after = tokens[i + 1];
        const bool ends = after.kind != TokenKind::Sign || after.word == ")" || after.word == "," || after.word == ";";
        if ((!compared && !listed) || !ends)
            continue;
        Value value = LiteralValue(token);
        token.slot = static_cast<int>(literals.size());
        key.append(text.substr(done, token.start - done)).append("\x01").append(std::to_string(value.GetType().Code()));
        if (value.GetType().IsNumber())
            key.append(":").append(std::to_string(value.GetType().precision));
        key += '\x01';
        done = token.end;
        literals.push_back(std::move(value));
    }
    key.append(text.substr(done));
    return true;
}

} // namespace

std::shared_ptr<Code> Executor::Compile(std::string_view text, std::vector<Value> *literals,
                                        std::span<const Parameter> parameters)
{
    bool keep = literals != nullptr;
    std::vector<Token> tokens = Cut(text, {options.dialect.quotedIdentifier});
    std::string key;
    if (keep && literals && LiftLiterals(text, tokens, *literals, key)) {
        key.append("\x02").append(connection.Database()).append(options.dialect.quotedIdentifier ? "q" : "");
        for (const Parameter &parameter : parameters)
            key.append(parameter.name).append(std::to_string(parameter.type.Code()));
        if (const auto known = batches.find(key); known != batches.end())
            return known->second;
    } else {
        keep = false;
        if (literals)
            literals->clear();
        for (Token &token : tokens)
            token.slot = -1;
    }
    Parser parser(text, tokens);
    Batch batch = parser.ParseBatch();
    auto code = std::make_shared<Code>();
    code->statements = std::move(batch.statements);
    code->plans.resize(static_cast<std::size_t>(batch.statementCount));
    code->planOptions.resize(code->plans.size());
    if (!keep)
        code->text = text;
    for (const Parameter &parameter : parameters) {
        const int slot = Declare(*code, parameter.name, {}, nullptr, -1, 1);
        code->variables[static_cast<std::size_t>(slot)].variable.type = parameter.type;
    }
    code->parameterCount = parameters.size();
    loops = 0;
    Collect(*code, code->statements);
    if (keep) {
        if (batches.size() >= mostBatches)
            batches.clear();
        batches[std::move(key)] = code;
    }
    return code;
}

const ModuleStatement &Executor::Parsed(const Module &module)
{
    auto &entry = parsed[&module];
    if (!entry.second) {
        const std::vector<Token> tokens = Cut(module.text, {module.quotedIdentifier});
        entry.second = Parser(module.text, tokens).ParseModule();
        entry.first = std::dynamic_pointer_cast<const Module>(catalog.Find(module.database, module.id));
    }
    return *entry.second;
}

std::shared_ptr<Code> Executor::CompileModule(const ModulePtr &module)
{
    auto &known = modules[LowerCase(module->database) + "." + std::to_string(module->id)];
    if (known && (known->module == module || known->module->text == module->text)) {
        known->module = module;
        return known;
    }
    const std::vector<Token> tokens = Cut(module->text, {module->quotedIdentifier});
    auto code = std::make_shared<Code>();
    code->definition = Parser(module->text, tokens).ParseModule();
    code->module = module;
    code->plans.resize(static_cast<std::size_t>(code->definition->statementCount));
    code->planOptions.resize(code->plans.size());
    for (const ParameterDef &parameter : code->definition->parameters)
        Declare(*code, parameter.name, parameter.type, nullptr, -1, code->definition->line);
    code->parameterCount = code->definition->parameters.size();
    if (code->definition->returnDef)
        Declare(*code, code->definition->returnTable, {}, code->definition->returnDef.get(), -1,
                code->definition->line);
    loops = 0;
    Collect(*code, code->definition->body);
    return known = code;
}

int Executor::Declare(Code &code, const std::string &name, const TypeName &type, const TableDef *table, int statement,
                      int line)
{
    const auto [entry, isNew] = code.byName.emplace(LowerCase(name), static_cast<int>(code.variables.size()));
    if (!isNew)
        throw LocatedError(
            line, 134,
            "The variable name '" + name +
                "' has already been declared. Variable names must be unique within a query batch or stored procedure.");
    Code::Known known;
    known.name = name;
    known.declaredBy = statement;
    known.type = type;
    known.table = table;
    known.variable.slot = entry->second;
    known.variable.isTable = table != nullptr;
    code.variables.push_back(std::move(known));
    return entry->second;
}

void Executor::Collect(Code &code, const Block &statements)
{
    for (const StatementPtr &statement : statements)
        Collect(code, *statement);
}

void Executor::Collect(Code &code, const Statement &statement)
{
    switch (statement.kind) {
    case StatementKind::Declare:
        for (const DeclareStatement::Variable &variable : static_cast<const DeclareStatement &>(statement).variables)
            if (!SameWord(variable.type.name, "cursor"))
                Declare(code, variable.name, variable.type, variable.table.get(), statement.index, statement.line);
        break;
    case StatementKind::If:
    case StatementKind::While: {
        const auto &branch = static_cast<const IfStatement &>(statement);
        const int outer = loops;
        loops += statement.kind == StatementKind::While;
        Collect(code, *branch.body);
        if (branch.otherwise)
            Collect(code, *branch.otherwise);
        loops = outer;
        break;
    }
    case StatementKind::Break:
        if (loops == 0)
            throw LocatedError(statement.line, 135,
                               "Cannot use a BREAK statement outside the scope of a WHILE statement.");
        break;
    case StatementKind::Continue:
        if (loops == 0)
            throw LocatedError(statement.line, 136,
                               "Cannot use a CONTINUE statement outside the scope of a WHILE statement.");
        break;
    case StatementKind::Block:
    case StatementKind::Try:
        Collect(code, static_cast<const BlockStatement &>(statement).body);
        Collect(code, static_cast<const BlockStatement &>(statement).handler);
        break;
    case StatementKind::Goto: {
        const Block &all = code.definition ? code.definition->body : code.statements;
        const std::string &label = static_cast<const WordStatement &>(statement).word;
        if (!ContainsLabel(all, label))
            throw LocatedError(statement.line, 133,
                               "A GOTO statement references the label '" + label +
                                   "' but the label has not been declared.");
        break;
    }
    default:
        break;
    }
}

std::optional<Variable> Executor::FindVariable(std::string_view name)
{
    if (!frame || !frame->code)
        return {};
    const auto found = frame->code->byName.find(LowerCase(name));
    if (found == frame->code->byName.end())
        return {};
    const Code::Known &known = frame->code->variables[static_cast<std::size_t>(found->second)];
    if (known.declaredBy > frame->statement && frame->statement >= 0)
        return {};
    return known.variable;
}

// ---------------------------------------------------------------- plans

bool Executor::IsCurrent(const Plan &plan, std::uint32_t key)
{
    return plan.stamp == catalog.Stamp() && key == options.Key() &&
           (!plan.target || plan.identityGiven == IdentityInsert(*plan.target)) &&
           std::all_of(plan.dependencies.begin(), plan.dependencies.end(), [&](const Dependency &dependency) {
               return FindTemporary(dependency.name) == dependency.table;
           });
}

std::shared_ptr<Plan> Executor::PlanFor(const Statement &statement,
                                        const std::function<std::unique_ptr<Plan>(Binder &)> &make)
{
    const auto index = static_cast<std::size_t>(statement.index);
    Code &code = *frame->code;
    if (code.plans[index] && IsCurrent(*code.plans[index], code.planOptions[index]))
        return code.plans[index];
    const int before = std::exchange(frame->statement, statement.index);
    Dialect dialect = options.dialect;
    if (code.module) {
        dialect.ansiNulls = code.module->ansiNulls;
        dialect.quotedIdentifier = code.module->quotedIdentifier;
    }
    try {
        Binder binder(*this, dialect);
        binder.parameterGuesses = parameterGuesses;
        code.plans[index] = make(binder);
        code.planOptions[index] = options.Key();
    } catch (const LocatedError &) {
        frame->statement = before;
        throw;
    } catch (const Error &error) {
        frame->statement = before;
        throw LocatedError(statement.line, error.number, error.text, error.severity, error.state);
    }
    frame->statement = before;
    return code.plans[index];
}

std::unique_ptr<Plan> Executor::MakePlan(const Statement &statement, Binder &binder)
{
    switch (statement.kind) {
    case StatementKind::Select:
        return binder.Select(*static_cast<const SelectStatement &>(statement).query);
    case StatementKind::Insert: {
        const auto &insert = static_cast<const InsertStatement &>(statement);
        return insert.execute ? nullptr : binder.Insert(insert);
    }
    case StatementKind::Update:
    case StatementKind::Delete:
        return binder.ChangeRows(static_cast<const ChangeStatement &>(statement));
    case StatementKind::Merge:
        return binder.Merge(static_cast<const MergeStatement &>(statement));
    case StatementKind::If:
    case StatementKind::While:
        return binder.Condition(*static_cast<const IfStatement &>(statement).condition);
    case StatementKind::SetVariable: {
        const auto &set = static_cast<const SetVariableStatement &>(statement);
        const auto variable = FindVariable(set.name);
        if (!variable || variable->isTable)
            throw LocatedError(set.line, 137, "Must declare the scalar variable \"" + set.name + "\".");
        if (!set.op)
            return binder.Values({set.value.get()}, {variable->type});
        // SET @x += y is SET @x = @x + y.
        auto &mutableSet = const_cast<SetVariableStatement &>(set);
        auto sum = std::make_unique<Expr>(ExprKind::Binary, set.line);
        sum->op = set.op;
        sum->args.push_back(std::make_unique<Expr>(ExprKind::Variable, set.line));
        sum->args[0]->name = set.name;
        sum->args.push_back(std::move(mutableSet.value));
        mutableSet.value = std::move(sum);
        mutableSet.op = 0;
        return binder.Values({set.value.get()}, {variable->type});
    }
    case StatementKind::Declare: {
        std::vector<const Expr *> values;
        std::vector<Type> types;
        for (const auto &variable : static_cast<const DeclareStatement &>(statement).variables)
            if (variable.value) {
                values.push_back(variable.value.get());
                types.push_back(FindVariable(variable.name)->type);
            }
        return values.empty() ? nullptr : binder.Values(values, types);
    }
    case StatementKind::Print:
    case StatementKind::RaisError:
    case StatementKind::Throw:
    case StatementKind::WaitFor: {
        const auto &list = static_cast<const ValuesStatement &>(statement);
        std::vector<const Expr *> values;
        for (const ExprPtr &value : list.values)
            values.push_back(value.get());
        return values.empty() ? nullptr : binder.Values(values, std::vector<Type>(values.size()));
    }
    case StatementKind::Return: {
        const auto &list = static_cast<const ValuesStatement &>(statement);
        if (list.values.empty())
            return nullptr;
        const bool isFunction =
            frame->code->definition && frame->code->definition->what == ModuleStatement::What::ScalarFunction;
        return binder.Values({list.values[0].get()},
                             {isFunction ? binder.FindType(frame->code->definition->returns, TypePlace::Declaration)
                                         : Type(TypeId::Int)});
    }
    default:
        return nullptr;
    }
}

std::shared_ptr<Plan> Executor::PlanOf(const Statement &statement)
{
    return PlanFor(statement, [&](Binder &binder) { return MakePlan(statement, binder); });
}

// Compiles all statements before the first one runs. What names a missing table is left for its turn.
void Executor::CheckAll(Code &code)
{
    if (code.checkedStamp == catalog.Stamp())
        return;
    Check(code.definition ? code.definition->body : code.statements);
    frame->statement = -1;
    code.checkedStamp = catalog.Stamp();
}

void Executor::Check(const Block &statements)
{
    for (const StatementPtr &statement : statements)
        Check(*statement);
}

void Executor::Check(const Statement &statement)
{
    frame->line = statement.line;
    const auto make = [&] {
        try {
            PlanOf(statement);
        } catch (const LocatedError &error) {
            if (!IsLate(error.number))
                throw;
        }
    };
    switch (statement.kind) {
    case StatementKind::Select:
        if (static_cast<const SelectStatement &>(statement).query->into.IsGiven() &&
            FindTemporary(static_cast<const SelectStatement &>(statement).query->into.name))
            return;
        make();
        return;
    case StatementKind::Insert:
        if (!static_cast<const InsertStatement &>(statement).execute)
            make();
        return;
    case StatementKind::Update:
    case StatementKind::Delete:
    case StatementKind::Merge:
    case StatementKind::SetVariable:
    case StatementKind::Print:
    case StatementKind::RaisError:
    case StatementKind::Throw:
    case StatementKind::WaitFor:
        make();
        return;
    case StatementKind::Return:
        if (!static_cast<const ValuesStatement &>(statement).values.empty())
            make();
        return;
    case StatementKind::Declare:
        for (const auto &variable : static_cast<const DeclareStatement &>(statement).variables)
            if (variable.value) {
                make();
                return;
            }
        return;
    case StatementKind::If:
    case StatementKind::While: {
        make();
        const auto &branch = static_cast<const IfStatement &>(statement);
        Check(*branch.body);
        if (branch.otherwise)
            Check(*branch.otherwise);
        return;
    }
    case StatementKind::Block:
    case StatementKind::Try:
        Check(static_cast<const BlockStatement &>(statement).body);
        Check(static_cast<const BlockStatement &>(statement).handler);
        return;
    case StatementKind::Execute: {
        const auto &call = static_cast<const ExecuteStatement &>(statement);
        frame->statement = statement.index;
        const auto known = [&](const std::string &name) {
            if (!FindVariable(name) && !name.starts_with("@@"))
                throw LocatedError(statement.line, 137, "Must declare the scalar variable \"" + name + "\".");
        };
        if (!call.returnTo.empty())
            known(call.returnTo);
        bool named = false;
        int number = 0;
        for (const korvelsql::Argument &argument : call.arguments) {
            ++number;
            named |= !argument.name.empty();
            if (named && argument.name.empty())
                throw LocatedError(
                    statement.line, 119,
                    "Must pass parameter number " + std::to_string(number) +
                        " and subsequent parameters as '@name = value'. After the form '@name = value' has been used, "
                        "all subsequent parameters must be passed in the form '@name = value'.");
            if (argument.value->kind == ExprKind::Variable)
                known(argument.value->name);
        }
        frame->statement = -1;
        return;
    }
    case StatementKind::FetchCursor:
        frame->statement = statement.index;
        for (const std::string &name : static_cast<const CursorStatement &>(statement).into)
            if (!FindVariable(name))
                throw LocatedError(statement.line, 137, "Must declare the scalar variable \"" + name + "\".");
        frame->statement = -1;
        return;
    default:
        return;
    }
}

// ---------------------------------------------------------------- a batch

int Executor::Run(std::string_view text, std::span<Parameter> parameters, Results &output)
{
    connection.Continue();
    Results *const outerResults = std::exchange(results, &output);
    Frame *const outerFrame = frame;
    Frame own;
    int returned = 0;
    const auto tidyUp = [&] {
        frame = outerFrame;
        tries = 0;
        tryFrames.clear();
        handled.clear();
        runningTriggers.clear();
        insertingExecute = false;
        if (doomed && transactions) { // nobody may leave it open
            RollBackAll();
            ShowMessage(
                {3998, 16, 1, 1, "",
                 "Uncommittable transaction is detected at the end of the batch. The transaction is rolled back."});
        }
        doomed = false;
        results = outerResults;
        connection.SetStatus("AWAITING COMMAND", transactions);
    };
    try {
        connection.SetStatus("EXECUTE", transactions);
        if (!connection.InTransaction())
            catalog.Refresh();
        own.code = Compile(text, &own.literals, parameters);
        std::vector<Value> values; // the driver's parameters are variables like those of the batch
        for (const Parameter &parameter : parameters)
            values.push_back(parameter.value.IsNull()
                                 ? Value(parameter.type)
                                 : Convert(parameter.value, parameter.type, connection.GetSettings()));
        own.variables = std::move(values);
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
        returned = own.returnValue.IsNull() ? 0 : static_cast<int>(own.returnValue.Int64());
        for (const TablePtr &table : own.tables)
            if (table)
                DropTemporary(table);
    } catch (const Error &error) { // it did not compile
        const auto *located = dynamic_cast<const LocatedError *>(&error);
        errorNumber = error.number;
        ShowMessage(StateOf(error, located ? located->line : 1));
    } catch (const std::bad_alloc &) {
        ShowMessage({701, 17, 1, 1, "", "There is insufficient system memory to run this query."});
    }
    try {
        tidyUp();
    } catch (const Error &error) {
        results = &output;
        ShowMessage(StateOf(error, 1));
        results = outerResults;
    }
    return returned;
}

std::vector<ResultColumn> Executor::Describe(std::string_view text, std::span<const Parameter> parameters)
{
    catalog.Refresh();
    Frame own;
    own.code = Compile(text, nullptr, parameters);
    Code &code = *own.code;
    for (const Parameter &parameter : parameters)
        own.variables.emplace_back(parameter.type);
    Frame *const outer = frame;
    struct Restore {
        Executor &executor;
        Frame *outer;
        ~Restore() { executor.frame = outer; }
    } restore{*this, outer};
    Enter(own);
    Check(code.statements);
    // The first statement that gives rows, looking into blocks and called procedures.
    const std::function<std::vector<ResultColumn>(const Block &)> first =
        [&](const Block &statements) -> std::vector<ResultColumn> {
        for (const StatementPtr &statement : statements) {
            std::vector<ResultColumn> columns;
            switch (statement->kind) {
            case StatementKind::Select: {
                const auto plan = PlanOf(*statement);
                if (plan->assigned.empty() && !static_cast<const SelectStatement &>(*statement).query->into.IsGiven())
                    columns = plan->columns;
                break;
            }
            case StatementKind::Insert:
            case StatementKind::Update:
            case StatementKind::Delete:
                if (const auto plan = PlanOf(*statement); plan && plan->output)
                    columns = plan->output->columns;
                break;
            case StatementKind::Block:
            case StatementKind::Try:
                columns = first(static_cast<const BlockStatement &>(*statement).body);
                break;
            case StatementKind::If: {
                const auto &branch = static_cast<const IfStatement &>(*statement);
                for (const Statement *inner : {branch.body.get(), branch.otherwise.get()})
                    if (inner && columns.empty() && inner->kind == StatementKind::Select)
                        columns = PlanOf(*inner)->columns;
                break;
            }
            case StatementKind::Execute: {
                const auto &call = static_cast<const ExecuteStatement &>(*statement);
                if (call.procedure.name.empty() || call.procedure.IsVariable())
                    break;
                const std::string database =
                    call.procedure.database.empty() ? CurrentDatabase() : call.procedure.database;
                const auto procedure = std::dynamic_pointer_cast<const Module>(
                    catalog.Find(database, call.procedure.schema, call.procedure.name));
                if (!procedure || own.level > 4)
                    break;
                Frame inner;
                inner.code = CompileModule(procedure);
                Frame *const caller = frame;
                Enter(inner);
                ++own.level;
                try {
                    columns = first(inner.code->definition->body);
                } catch (const Error &) { // its temporary tables are not there yet
                }
                --own.level;
                frame = caller;
                break;
            }
            default:
                break;
            }
            if (!columns.empty())
                return columns;
        }
        return {};
    };
    return first(code.statements);
}

std::vector<ResultColumn> Executor::DescribeParameters(std::string_view text, std::span<const std::string> names)
{
    catalog.Refresh();
    std::map<std::string, ResultColumn, std::less<>> guesses;
    std::vector<Parameter> parameters;
    for (const std::string &name : names) {
        Parameter &parameter = parameters.emplace_back();
        parameter.name = name;
        parameter.type = Type(TypeId::VarChar, 8000);
        parameter.output = true;
    }
    Frame own;
    own.code = Compile(text, nullptr, parameters);
    for (const Parameter &parameter : parameters)
        own.variables.emplace_back(parameter.type);
    Frame *const outer = frame;
    const auto outerGuesses = std::exchange(parameterGuesses, &guesses);
    struct Restore {
        Executor &executor;
        Frame *frame;
        std::map<std::string, ResultColumn, std::less<>> *guesses;
        ~Restore()
        {
            executor.frame = frame;
            executor.parameterGuesses = guesses;
        }
    } restore{*this, outer, outerGuesses};
    Enter(own);
    Check(own.code->statements);
    // Arguments of a call have the types of its parameters.
    for (const StatementPtr &statement : own.code->statements) {
        if (statement->kind != StatementKind::Execute)
            continue;
        const auto &call = static_cast<const ExecuteStatement &>(*statement);
        const std::string database = call.procedure.database.empty() ? CurrentDatabase() : call.procedure.database;
        const auto procedure =
            std::dynamic_pointer_cast<const Module>(catalog.Find(database, call.procedure.schema, call.procedure.name));
        if (!call.returnTo.empty())
            guesses[LowerCase(call.returnTo)].type = TypeId::Int;
        if (!procedure)
            continue;
        const ModuleStatement &definition = Parsed(*procedure);
        Binder binder(*this, options.dialect);
        for (std::size_t i = 0; i < call.arguments.size(); ++i) {
            std::size_t place = i;
            for (std::size_t p = 0; !call.arguments[i].name.empty() && p < definition.parameters.size(); ++p)
                if (SameWord(definition.parameters[p].name, call.arguments[i].name))
                    place = p;
            if (call.arguments[i].value->kind == ExprKind::Variable && place < definition.parameters.size())
                guesses[LowerCase(call.arguments[i].value->name)].type =
                    binder.FindType(definition.parameters[place].type, TypePlace::Declaration);
        }
    }
    std::vector<ResultColumn> columns;
    for (const std::string &name : names)
        columns.push_back(guesses[LowerCase(name)]);
    return columns;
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
        for (Code::Known &known : code.variables)
            if (!known.table && known.type.IsGiven())
                known.variable.type = binder.FindType(known.type, TypePlace::Declaration);
    }
    inner.variables.resize(code.variables.size());
    inner.tables.resize(code.variables.size());
    for (std::size_t i = given; i < code.variables.size(); ++i) {
        const Code::Known &known = code.variables[i];
        if (known.table)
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
    const int line = std::exchange(frame->line, statement.line);
    Frame *const here = frame;
    try {
        if (connection.IsCancelled())
            throw connection.ErrorOf(SQLITE_INTERRUPT);
        return Dispatch(statement);
    } catch (const Error &error) {
        frame = here;
        Handle(error, statement.line, &statement);
    }
    (void)line;
    return Flow::Next;
}

Executor::Flow Executor::Dispatch(const Statement &statement)
{
    if (!frame->jump.empty()) { // a GOTO is on its way to a label inside
        switch (statement.kind) {
        case StatementKind::Label:
            frame->jump.clear();
            return Flow::Next;
        case StatementKind::If: {
            const auto &branch = static_cast<const IfStatement &>(statement);
            return RunStatement(ContainsLabel(*branch.body, frame->jump) ? *branch.body : *branch.otherwise);
        }
        case StatementKind::While:
            return RunWhile(static_cast<const IfStatement &>(statement));
        case StatementKind::Block:
            return RunBlock(static_cast<const BlockStatement &>(statement).body);
        case StatementKind::Try:
            return RunTry(static_cast<const BlockStatement &>(statement));
        default:
            return Flow::Next;
        }
    }
    if (options.noExec || options.formatOnly) { // only what is asked for, and what ends it
        const bool shows = statement.kind == StatementKind::Select || statement.kind == StatementKind::Execute || statement.kind == StatementKind::Block;
        if (statement.kind != StatementKind::SetOption && (options.noExec || !shows))
            return Flow::Next;
    }
    const auto done = [&](int rows = -1) {
        errorNumber = 0;
        if (rows >= 0)
            rowCount = rows;
        return Flow::Next;
    };
    switch (statement.kind) {
    case StatementKind::Select: {
        const auto &select = static_cast<const SelectStatement &>(statement);
        if (select.query->into.IsGiven())
            SelectInto(select);
        else
            Select(select);
        return done();
    }
    case StatementKind::Insert:
        Insert(static_cast<const InsertStatement &>(statement));
        return done();
    case StatementKind::Update:
    case StatementKind::Delete:
        Change(static_cast<const ChangeStatement &>(statement));
        return done();
    case StatementKind::Merge:
        Merge(static_cast<const MergeStatement &>(statement));
        return done();
    case StatementKind::Truncate:
        Truncate(static_cast<const TruncateStatement &>(statement));
        return done(0);
    case StatementKind::Declare: {
        const auto &declare = static_cast<const DeclareStatement &>(statement);
        if (std::none_of(declare.variables.begin(), declare.variables.end(),
                         [](const auto &variable) { return variable.value != nullptr; }))
            return Flow::Next;
        const auto plan = PlanOf(statement);
        const std::vector<Value> values = Evaluate(*plan);
        std::size_t next = 0;
        for (const auto &variable : declare.variables)
            if (variable.value)
                frame->variables[static_cast<std::size_t>(frame->code->byName[LowerCase(variable.name)])] =
                    values[next++];
        return done(1);
    }
    case StatementKind::SetVariable: {
        const auto plan = PlanOf(statement);
        const auto &set = static_cast<const SetVariableStatement &>(statement);
        Running running(*this, plan->main, plan.get());
        running.Step();
        const auto slot = static_cast<std::size_t>(FindVariable(set.name)->slot);
        Value value = running.Column(0);
        frame->variables[slot] = std::move(value);
        return done(1);
    }
    case StatementKind::SetOption:
        SetOption(static_cast<const SetOptionStatement &>(statement));
        return done(0);
    case StatementKind::If: {
        const auto &branch = static_cast<const IfStatement &>(statement);
        const bool holds = Holds(statement);
        done(0);
        if (holds)
            return RunStatement(*branch.body);
        return branch.otherwise ? RunStatement(*branch.otherwise) : Flow::Next;
    }
    case StatementKind::While:
        return RunWhile(static_cast<const IfStatement &>(statement));
    case StatementKind::Block:
        return RunBlock(static_cast<const BlockStatement &>(statement).body);
    case StatementKind::Try:
        return RunTry(static_cast<const BlockStatement &>(statement));
    case StatementKind::Break:
        return Flow::Break;
    case StatementKind::Continue:
        return Flow::Continue;
    case StatementKind::Goto:
        frame->jump = static_cast<const WordStatement &>(statement).word;
        return Flow::Goto;
    case StatementKind::Label:
    case StatementKind::Ignored:
        return Flow::Next;
    case StatementKind::Return:
        Return(static_cast<const ValuesStatement &>(statement));
        return Flow::Return;
    case StatementKind::WaitFor:
        WaitFor(static_cast<const ValuesStatement &>(statement));
        return done(0);
    case StatementKind::Print:
        Print(static_cast<const ValuesStatement &>(statement));
        return done(0);
    case StatementKind::RaisError:
        RaisError(static_cast<const ValuesStatement &>(statement));
        return Flow::Next;
    case StatementKind::Throw:
        Throw(static_cast<const ValuesStatement &>(statement));
        return Flow::Next;
    case StatementKind::Execute:
        Execute(static_cast<const ExecuteStatement &>(statement));
        return Flow::Next;
    case StatementKind::Use: {
        const std::string &name = static_cast<const WordStatement &>(statement).word;
        connection.Use(name);
        ShowMessage({5701, 0, 2, statement.line, "", "Changed database context to '" + connection.Database() + "'."});
        return done(0);
    }
    case StatementKind::BeginTransaction:
        Begin();
        if (transactions == 1)
            transactionName = NameOf(static_cast<const WordStatement &>(statement));
        return done(0);
    case StatementKind::Commit:
        Commit();
        return done(0);
    case StatementKind::Rollback:
        Rollback(NameOf(static_cast<const WordStatement &>(statement)));
        return done(0);
    case StatementKind::Save:
        Save(NameOf(static_cast<const WordStatement &>(statement)));
        return done(0);
    case StatementKind::DeclareCursor:
        DeclareCursor(static_cast<const CursorStatement &>(statement));
        return done();
    case StatementKind::OpenCursor:
        OpenCursor(static_cast<const CursorStatement &>(statement));
        return done();
    case StatementKind::FetchCursor:
        Fetch(static_cast<const CursorStatement &>(statement));
        return done();
    case StatementKind::CloseCursor:
    case StatementKind::DeallocateCursor:
        CloseCursor(static_cast<const CursorStatement &>(statement), statement.kind == StatementKind::DeallocateCursor);
        return done(0);
    default:
        Definitions(*this).Run(statement);
        return done(0);
    }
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
    for (const Frame *at = frame; at; at = at->caller) {
        if (at->code && at->code->module) {
            state.procedure = at->code->module->name;
            break;
        }
        if (at->code && !at->code->module)
            break;
    }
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

void Executor::Handle(const Error &error, int line, const Statement *)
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
    Running running(*this, plan.main, &plan);
    running.Step();
    std::vector<Value> values;
    for (std::size_t i = 0; i < plan.main.types.size(); ++i)
        values.push_back(running.Column(static_cast<int>(i)));
    return values;
}

bool Executor::Holds(const Statement &statement)
{
    const auto plan = PlanOf(statement);
    Running running(*this, plan->main, plan.get());
    return running.Step() && sqlite3_column_int(running.Statement(), 0) == 1;
}

void Executor::Return(const ValuesStatement &statement)
{
    if (statement.values.empty())
        return;
    const auto plan = PlanOf(statement);
    frame->returnValue = Evaluate(*plan)[0];
    if (frame->code->module && frame->returnValue.IsNull() &&
        frame->code->definition->what == ModuleStatement::What::Procedure)
        frame->returnValue = Value::Int(0);
}

} // namespace korvelsql
