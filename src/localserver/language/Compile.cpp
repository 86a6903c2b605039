// From a text to its compiled form, kept for the next time; and what a text would answer, without running it.
#include "localserver/language/AtEnd.h"
#include "localserver/language/Executor.h"
#include "localserver/language/Parser.h"
#include "localserver/language/Unit.h"
#include "localserver/server/Connection.h"

#include <algorithm>

namespace korvelsql
{
namespace
{
constexpr std::size_t mostBatches = 400;

// What is only known when the statement's turn comes.
bool IsLate(int number)
{
    return number == 208 || number == 4121 || number == 544 || number == 545 || number == 8101;
}

} // namespace

bool ContainsLabel(const Block &statements, std::string_view label)
{
    return std::any_of(statements.begin(), statements.end(),
                       [&](const StatementPtr &statement) { return ContainsLabel(*statement, label); });
}

bool ContainsLabel(const Statement &statement, std::string_view label)
{
    switch (statement.kind) {
    case StatementKind::Label:
        return SameWord(statement.As<WordStatement>().word, label);
    case StatementKind::If:
    case StatementKind::While: {
        const auto &branch = statement.As<IfStatement>();
        return ContainsLabel(*branch.body, label) || (branch.otherwise && ContainsLabel(*branch.otherwise, label));
    }
    case StatementKind::Block:
    case StatementKind::Try: {
        const auto &block = statement.As<BlockStatement>();
        return ContainsLabel(block.body, label) || ContainsLabel(block.handler, label);
    }
    default:
        return false;
    }
}

// The parts of TRY ... CATCH around a label, the outermost first; false when the label isn't there.
static bool FindLabel(const Block &statements, std::string_view label, std::vector<const Block *> &around)
{
    const std::function<bool(const Statement &)> find = [&](const Statement &statement) {
        if (!ContainsLabel(statement, label))
            return false;
        if (statement.kind == StatementKind::Block)
            return FindLabel(statement.As<BlockStatement>().body, label, around);
        if (statement.kind == StatementKind::Try) {
            const auto &attempt = statement.As<BlockStatement>();
            const Block &part = ContainsLabel(attempt.body, label) ? attempt.body : attempt.handler;
            around.push_back(&part);
            return FindLabel(part, label, around);
        }
        if (statement.kind == StatementKind::If || statement.kind == StatementKind::While) {
            const auto &branch = statement.As<IfStatement>();
            return find(*branch.body) || (branch.otherwise && find(*branch.otherwise));
        }
        return true;
    };
    return std::any_of(statements.begin(), statements.end(),
                       [&](const StatementPtr &statement) { return find(*statement); });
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
    tries.clear();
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
    for (const ParameterDef &parameter : code->definition->parameters) {
        const int slot = Declare(*code, parameter.name, parameter.type, nullptr, -1, code->definition->line);
        code->variables[static_cast<std::size_t>(slot)].variable.isReadOnly = parameter.readOnly;
    }
    code->parameterCount = code->definition->parameters.size();
    if (code->definition->returnDef)
        Declare(*code, code->definition->returnTable, {}, code->definition->returnDef.get(), -1,
                code->definition->line);
    loops = 0;
    tries.clear();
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

void Executor::MakesTable(Code &code, const ObjectName &name, int line)
{
    if (name.IsTemporary() && !code.madeTables.insert(LowerCase(name.name)).second)
        throw LocatedError(line, 2714, "There is already an object named '" + name.name + "' in the database.", 16, 1);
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
        for (const DeclareStatement::Variable &variable : statement.As<DeclareStatement>().variables) {
            for (const std::string_view name : {"text", "ntext", "image"})
                if (SameWord(variable.type.name, name))
                    throw LocatedError(statement.line, 2739,
                                       "The text, ntext, and image data types are invalid for local variables.", 16);
            // A statement's variables are there when it has run, not before.
            for (const DeclareStatement::Variable &other : statement.As<DeclareStatement>().variables)
                if (variable.value && variable.value->Holds([&](const Expr &part) {
                        return part.kind == ExprKind::Variable && SameWord(part.name, other.name);
                    }))
                    throw LocatedError(statement.line, 137, "Must declare the scalar variable \"" + other.name + "\".");
            if (!SameWord(variable.type.name, "cursor"))
                Declare(code, variable.name, variable.type, variable.table.get(), statement.index, statement.line);
        }
        break;
    case StatementKind::If:
    case StatementKind::While: {
        const auto &branch = statement.As<IfStatement>();
        const int outer = loops;
        loops += statement.kind == StatementKind::While;
        Collect(code, *branch.body);
        if (branch.otherwise)
            Collect(code, *branch.otherwise);
        loops = outer;
        break;
    }
    case StatementKind::CreateTable:
        MakesTable(code, statement.As<CreateTableStatement>().table, statement.line);
        break;
    case StatementKind::Select:
        MakesTable(code, statement.As<SelectStatement>().query->into, statement.line);
        break;
    case StatementKind::Return:
        if (!code.definition && !statement.As<ValuesStatement>().values.empty())
            throw LocatedError(statement.line, 178,
                               "A RETURN statement with a return value cannot be used in this context.");
        break;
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
        Collect(code, statement.As<BlockStatement>().body);
        break;
    case StatementKind::Try:
        for (const Block *part : {&statement.As<BlockStatement>().body, &statement.As<BlockStatement>().handler}) {
            tries.push_back(part);
            Collect(code, *part);
            tries.pop_back();
        }
        break;
    case StatementKind::Goto: {
        const Block &all = code.definition ? code.definition->body : code.statements;
        const std::string &label = statement.As<WordStatement>().word;
        std::vector<const Block *> around;
        const bool isThere = FindLabel(all, label, around);
        if (around.size() > tries.size() || !std::equal(around.begin(), around.end(), tries.begin()))
            throw LocatedError(statement.line, 1026, "GOTO cannot be used to jump into a TRY or CATCH scope.");
        if (!isThere)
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

bool Executor::IsCurrent(const Plan &plan, std::uint64_t key)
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
    code.plans[index] = Bound(statement, nullptr, make);
    code.planOptions[index] = options.Key();
    return code.plans[index];
}

std::unique_ptr<Plan> Executor::Bound(const Statement &statement, const Premises *premises,
                                      const std::function<std::unique_ptr<Plan>(Binder &)> &make)
{
    const int before = std::exchange(frame->statement, statement.index);
    const AtEnd restore{[&] { frame->statement = before; }};
    Dialect dialect = options.dialect;
    if (const ModulePtr &module = frame->code->module) {
        dialect.ansiNulls = module->ansiNulls;
        dialect.quotedIdentifier = module->quotedIdentifier;
    }
    try {
        Binder binder(*this, dialect);
        binder.parameterGuesses = parameterGuesses;
        binder.premises = premises;
        return make(binder);
    } catch (const LocatedError &) {
        throw;
    } catch (const Error &error) {
        throw LocatedError(statement.line, error.number, error.text, error.severity, error.state);
    }
}

std::unique_ptr<Plan> Executor::MakePlan(const Statement &statement, Binder &binder)
{
    switch (statement.kind) {
    case StatementKind::Select:
        return binder.Select(*statement.As<SelectStatement>().query);
    case StatementKind::Insert: {
        const auto &insert = statement.As<InsertStatement>();
        return insert.execute ? nullptr : binder.Insert(insert);
    }
    case StatementKind::Update:
    case StatementKind::Delete:
        return binder.ChangeRows(statement.As<ChangeStatement>());
    case StatementKind::Merge:
        return binder.Merge(statement.As<MergeStatement>());
    case StatementKind::If:
    case StatementKind::While:
        return binder.Condition(*statement.As<IfStatement>().condition);
    case StatementKind::SetVariable: {
        const auto &set = statement.As<SetVariableStatement>();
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
        for (const auto &variable : statement.As<DeclareStatement>().variables)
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
        const auto &list = statement.As<ValuesStatement>();
        std::vector<const Expr *> values;
        for (const ExprPtr &value : list.values)
            values.push_back(value.get());
        return values.empty() ? nullptr : binder.Values(values, std::vector<Type>(values.size()));
    }
    case StatementKind::Return: {
        const auto &list = statement.As<ValuesStatement>();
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
    {
        const AtEnd restore{[this, outer = std::exchange(comingTables, &code.madeTables)] { comingTables = outer; }};
        Check(code.definition ? code.definition->body : code.statements);
    }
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
        make();
        return;
    case StatementKind::Insert:
        if (!statement.As<InsertStatement>().execute)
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
        if (!statement.As<ValuesStatement>().values.empty())
            make();
        return;
    case StatementKind::Declare:
        for (const auto &variable : statement.As<DeclareStatement>().variables)
            if (variable.value) {
                make();
                return;
            }
        return;
    case StatementKind::If:
    case StatementKind::While: {
        make();
        const auto &branch = statement.As<IfStatement>();
        Check(*branch.body);
        if (branch.otherwise)
            Check(*branch.otherwise);
        return;
    }
    case StatementKind::Block:
    case StatementKind::Try:
        Check(statement.As<BlockStatement>().body);
        Check(statement.As<BlockStatement>().handler);
        return;
    case StatementKind::Execute: {
        const auto &call = statement.As<ExecuteStatement>();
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
                        " and subsequent parameters as '@name = value'. After the form '@name = value' has been used, all subsequent parameters must be passed in the form '@name = value'.");
            if (argument.value->kind == ExprKind::Variable)
                known(argument.value->name);
        }
        frame->statement = -1;
        return;
    }
    case StatementKind::FetchCursor:
        frame->statement = statement.index;
        for (const std::string &name : statement.As<CursorStatement>().into)
            if (!FindVariable(name))
                throw LocatedError(statement.line, 137, "Must declare the scalar variable \"" + name + "\".");
        frame->statement = -1;
        return;
    default:
        return;
    }
}

// ---------------------------------------------------------------- descriptions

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
                if (plan->assigned.empty() && !statement->As<SelectStatement>().query->into.IsGiven())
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
                columns = first(statement->As<BlockStatement>().body);
                break;
            case StatementKind::If: {
                const auto &branch = statement->As<IfStatement>();
                for (const Statement *inner : {branch.body.get(), branch.otherwise.get()})
                    if (inner && columns.empty() && inner->kind == StatementKind::Select)
                        columns = PlanOf(*inner)->columns;
                break;
            }
            case StatementKind::Execute: {
                const auto &call = statement->As<ExecuteStatement>();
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
        const auto &call = statement->As<ExecuteStatement>();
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

} // namespace korvelsql
