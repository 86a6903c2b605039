// Procedures, functions and texts: arguments in, results and return values out.
#include "localserver/language/AtEnd.h"
#include "localserver/language/Parser.h"
#include "localserver/language/Running.h"
#include "localserver/language/SystemCalls.h"
#include "localserver/language/Unit.h"
#include "localserver/server/Connection.h"
#include "localserver/server/System.h"

#include <algorithm>

namespace korvelsql
{
namespace
{
// Keeps the rows of an INSERT ... EXEC; messages go on to the caller.
class Capture : public Results
{
public:
    explicit Capture(Results &outer) : outer(outer) {}
    void Columns(std::vector<ResultColumn> columns) override
    {
        types.clear();
        for (const ResultColumn &column : columns)
            types.push_back(column.type);
        sets.push_back({types, {}});
    }
    void Row(sqlite3_stmt *row) override
    {
        auto &values = sets.back().second.emplace_back();
        for (std::size_t i = 0; i < types.size(); ++i)
            values.push_back(Value::Column(row, static_cast<int>(i), types[i]));
    }
    void Row(std::span<const Value> row) override { sets.back().second.emplace_back(row.begin(), row.end()); }
    void EndRows() override {}
    void Count(std::int64_t) override {}
    void Show(const Message &message) override { outer.Show(message); }

    std::vector<std::pair<std::vector<Type>, std::vector<std::vector<Value>>>> sets;

private:
    Results &outer;
    std::vector<Type> types;
};

// An argument of a procedure. Whatever is wrong with it, the error is the same, and no setting turns it into NULL.
Value Converted(const Value &value, const Type &type, const Settings &given)
{
    if (value.IsNull())
        return Value(type);
    Settings settings = given;
    settings.ansiWarnings = settings.arithAbort = true;
    try {
        return Convert(value, type, settings);
    } catch (const Error &) {
        const auto name = [](const Type &of) { return of.IsDecimal() ? "numeric" : std::string(of.Name()); };
        throw Error(8114, "Error converting data type " + name(value.GetType()) + " to " + name(type) + ".", 16, 5);
    }
}

} // namespace

// ---------------------------------------------------------------- frames

Executor::Visit::Visit(Executor &executor, Frame &inner)
    : executor(executor), inner(inner), caller(executor.frame), options(executor.options),
      database(executor.connection.Database()), identityInsert(executor.identityInsert)
{
    try {
        executor.Enter(inner);
    } catch (...) {
        executor.frame = caller;
        throw;
    }
}

Executor::Visit::~Visit()
{
    try {
        for (const TablePtr &table : inner.tables)
            if (table && std::find(inner.lent.begin(), inner.lent.end(), table) == inner.lent.end())
                executor.DropTemporary(table);
        executor.DropTemporariesFrom(inner.depth);
    } catch (const Error &) { // left for the end of the connection
    }
    executor.frame = caller;
    executor.options = options;
    executor.ApplyOptions();
    executor.identityInsert = identityInsert;
    if (executor.connection.Database() != database)
        executor.connection.Use(database);
}

void Executor::Compiling(const std::function<void()> &work)
{
    try {
        work();
    } catch (const LocatedError &error) {
        const ErrorState state = StateOf(error, error.line);
        throw CallError(error, state.line, state.procedure);
    }
}

// ---------------------------------------------------------------- EXECUTE

Value Executor::Argument(const ExecuteStatement &statement, std::size_t number)
{
    const Expr &expr = *statement.arguments[number].value;
    switch (expr.kind) {
    case ExprKind::Literal:
        return expr.slot >= 0 ? frame->literals[static_cast<std::size_t>(expr.slot)] : expr.value;
    case ExprKind::Variable:
        if (!expr.name.starts_with("@@")) {
            const auto variable = FindVariable(expr.name);
            if (!variable || variable->isTable)
                throw LocatedError(statement.line, 137, "Must declare the scalar variable \"" + expr.name + "\".");
            return frame->variables[static_cast<std::size_t>(variable->slot)];
        }
        break;
    default:
        break;
    }
    Binder binder(*this, options.dialect);
    const auto plan = binder.Values({&expr}, {Type()});
    return Evaluate(*plan)[0];
}

namespace
{
struct Elsewhere {
    Elsewhere(Connection &of, const std::string &database) : connection(of), own(of.Database())
    {
        connection.Use(database);
    }
    ~Elsewhere() { connection.Use(own); }
    Connection &connection;
    const std::string own;
};
} // namespace

// EXEC ('...' + @x)
void Executor::ExecuteText(const ExecuteStatement &statement)
{
    std::vector<const Expr *> parts;
    for (const ExprPtr &part : statement.text)
        parts.push_back(part.get());
    const auto plan = PlanFor(statement, [&](Binder &binder) {
        return binder.Values(parts, std::vector<Type>(parts.size(), Type(TypeId::NVarChar, Type::max)));
    });
    std::string text;
    for (const Value &part : Evaluate(*plan))
        text += part.Bytes();
    RunText(text, {});
}

// tables: the table variables among the arguments, each at its place.
std::vector<Parameter> Executor::GivenArguments(const ExecuteStatement &statement, std::vector<TablePtr> &tables)
{
    std::vector<Parameter> arguments;
    tables.resize(statement.arguments.size());
    for (std::size_t i = 0; i < statement.arguments.size(); ++i) {
        const korvelsql::Argument &given = statement.arguments[i];
        if (given.value->kind == ExprKind::Variable && !given.value->name.starts_with("@@"))
            if (const auto variable = FindVariable(given.value->name); variable && variable->isTable)
                tables[i] = frame->tables[static_cast<std::size_t>(variable->slot)];
        Parameter argument;
        argument.name = given.name;
        argument.output = given.output;
        if (given.value->kind == ExprKind::Default)
            argument.useDefault = true;
        else if (!tables[i])
            argument.value = Argument(statement, i);
        argument.type = argument.value.GetType();
        if (given.output && given.value->kind != ExprKind::Variable)
            throw Error(179, "Cannot use the OUTPUT option when passing a constant to a stored procedure.", 15);
        arguments.push_back(std::move(argument));
    }
    return arguments;
}

// The procedure's name, which EXEC @name takes from a variable.
ObjectName Executor::CalledName(const ExecuteStatement &statement)
{
    const ObjectName &name = statement.procedure;
    if (!name.IsVariable())
        return name;
    const auto variable = FindVariable(name.name);
    if (!variable)
        throw LocatedError(statement.line, 137, "Must declare the scalar variable \"" + name.name + "\".");
    const std::string text = frame->variables[static_cast<std::size_t>(variable->slot)].ToString();
    const std::vector<Token> tokens = Cut(text, {});
    std::vector<std::string> parts;
    for (const Token &token : tokens)
        if (token.kind == TokenKind::Word || token.kind == TokenKind::QuotedWord)
            parts.emplace_back(token.Word());
    if (parts.empty() || parts.size() > 3)
        throw Error(2812, "Could not find stored procedure '" + text + "'.", 16, 62);
    return {parts.size() > 2 ? parts[0] : "", parts.size() > 1 ? parts[parts.size() - 2] : "", parts.back()};
}

int Executor::CallSystemProcedure(const SystemProcedure &system, const ObjectName &name, std::span<Parameter> arguments)
{
    std::vector<ParameterDef> definitions;
    std::vector<Type> types;
    for (const SystemProcedure::Argument &argument : system.arguments) {
        ParameterDef &definition = definitions.emplace_back();
        definition.name = argument.name;
        definition.output = argument.output;
        if (argument.optional)
            definition.defaultValue = std::make_unique<Expr>(ExprKind::Literal);
        types.push_back(argument.type);
    }
    std::vector<int> places;
    std::vector<Value> values = MatchArguments(name.name, definitions, types, arguments, places);
    // The database has one writer. If he waited for a named lock whose holder waits to write, nobody could go on:
    // within a transaction only the writer takes named locks.
    if (transactions > 0 && !connection.IsLoose() && SameWord(system.name, "sp_getapplock"))
        BeginWriting(connection.Database());
    int returned = 0;
    {
        std::optional<Elsewhere> elsewhere; // "payroll.dbo.sp_adduser" works there
        if (!name.database.empty() && !SameWord(name.database, "msdb"))
            elsewhere.emplace(connection, name.database);
        returned = system.run(connection, values, *results);
    }
    for (std::size_t i = 0; i < arguments.size(); ++i)
        if (arguments[i].output)
            arguments[i].value = values[static_cast<std::size_t>(places[i])];
    catalog.Refresh();
    errorNumber = 0;
    return returned;
}

void Executor::Execute(const ExecuteStatement &statement)
{
    if (!statement.text.empty())
        return ExecuteText(statement);
    std::vector<TablePtr> tables;
    std::vector<Parameter> arguments = GivenArguments(statement, tables);
    const ObjectName name = CalledName(statement);
    const std::string database = name.database.empty() ? CurrentDatabase() : name.database;
    const std::string lower = LowerCase(name.name);
    ModulePtr procedure;
    if (!lower.starts_with("dbcc ")) {
        procedure = std::dynamic_pointer_cast<const Module>(catalog.Find(database, name.schema, name.name));
        if (!procedure && name.database.empty() && lower.starts_with("sp_"))
            procedure = std::dynamic_pointer_cast<const Module>(catalog.Find("master", name.schema, name.name));
    }
    const bool isFunction = procedure && procedure->kind == ObjectKind::ScalarFunction;
    if (procedure && procedure->kind != ObjectKind::Procedure && !isFunction)
        throw Error(2809,
                    "The request for procedure '" + name.name + "' failed because '" + name.name + "' is a " +
                        (procedure->kind == ObjectKind::View ? "view" : "function") + " object.",
                    16);
    if (procedure && !OwnerAnswers(procedure->database))
        Permit(procedure->database, procedure->Guarded(), "EXECUTE");

    const auto assign = [&](const std::string &to, const Value &value) {
        if (const auto variable = FindVariable(to))
            frame->variables[static_cast<std::size_t>(variable->slot)] =
                Converted(value, variable->type, connection.GetSettings());
    };
    if (isFunction)
        return assign(statement.returnTo, CallScalar(procedure, arguments));
    int returned = 0;
    if (procedure)
        returned = CallProcedure(procedure, arguments, tables);
    else if (const SystemProcedure *system = FindSystemProcedure(lower))
        returned = CallSystemProcedure(*system, name, arguments);
    else if (!SystemCalls(*this).Run(lower, database, arguments, returned)) // what the language itself does
        throw Error(2812, "Could not find stored procedure '" + name.ToString() + "'.", 16, 62);

    for (std::size_t i = 0; i < arguments.size(); ++i)
        if (arguments[i].output)
            assign(statement.arguments[i].value->name, arguments[i].value);
    if (!statement.returnTo.empty())
        assign(statement.returnTo, Value::Int(returned));
}

// The values of a module's parameters; places: which parameter each argument is for.
std::vector<Value> Executor::MatchArguments(const std::string &name, const std::vector<ParameterDef> &parameters,
                                            const std::vector<Type> &types, std::span<Parameter> arguments,
                                            std::vector<int> &places)
{
    Settings &settings = connection.GetSettings();
    std::vector<Value> values(parameters.size());
    std::vector<bool> given(parameters.size());
    if (parameters.empty() && !arguments.empty())
        throw Error(8146, "Procedure " + name + " has no parameters and arguments were supplied.", 16, 2);
    std::size_t next = 0;
    for (Parameter &argument : arguments) {
        std::size_t place = next++;
        if (!argument.name.empty()) {
            place = 0;
            while (place < parameters.size() && !SameWord(parameters[place].name, argument.name))
                ++place;
            if (place == parameters.size())
                throw Error(8145, argument.name + " is not a parameter for procedure " + name + ".", 16, 2);
        }
        if (place >= parameters.size())
            throw Error(8144, "Procedure or function " + name + " has too many arguments specified.", 16, 2);
        if (given[place])
            throw Error(8143, "Parameter '" + parameters[place].name + "' was supplied multiple times.");
        if (argument.output && !parameters[place].output)
            throw Error(
                8162,
                "The formal parameter \"" + parameters[place].name +
                    "\" was not declared as an OUTPUT parameter, but the actual parameter passed in requested output.",
                16, 2);
        places.push_back(static_cast<int>(place));
        if (argument.useDefault)
            continue;
        given[place] = true;
        if (!types[place].IsNull())
            values[place] = Converted(argument.value, types[place], settings);
    }
    for (std::size_t i = 0; i < parameters.size(); ++i) {
        if (given[i] || types[i].IsNull()) // a table that isn't given is an empty one
            continue;
        if (!parameters[i].defaultValue)
            throw Error(201,
                        "Procedure or function '" + name + "' expects parameter '" + parameters[i].name +
                            "', which was not supplied.",
                        16, 4);
        const Expr &value = *parameters[i].defaultValue;
        if (value.kind == ExprKind::Literal) {
            values[i] = Converted(value.value, types[i], settings);
        } else {
            Binder binder(*this, options.dialect);
            const auto plan = binder.Values({&value}, {types[i]});
            values[i] = Evaluate(*plan)[0];
        }
    }
    return values;
}

int Executor::CallProcedure(const ModulePtr &procedure, std::span<Parameter> arguments,
                            std::span<const TablePtr> tables)
{
    const std::shared_ptr<Code> code = CompileModule(procedure);
    const std::vector<ParameterDef> &parameters = code->definition->parameters;
    Binder binder(*this, options.dialect);
    std::vector<Type> types; // none for a table
    for (const ParameterDef &parameter : parameters)
        types.push_back(FindTableType(parameter.type) ? Type()
                                                      : binder.FindType(parameter.type, TypePlace::Declaration));
    std::vector<int> places;
    Frame inner;
    inner.code = code;
    inner.variables = MatchArguments(procedure->name, parameters, types, arguments, places);
    inner.tables.resize(parameters.size());
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const auto place = static_cast<std::size_t>(places[i]);
        const TablePtr given = i < tables.size() ? tables[i] : nullptr;
        if (!arguments[i].useDefault && types[place].IsNull() != (given != nullptr))
            throw Error(206,
                        "Operand type clash: " + std::string(given ? "table" : arguments[i].type.Name()) +
                            " is incompatible with " + parameters[place].type.name,
                        16, 2);
        if (given)
            inner.lent.push_back(inner.tables[place] = given);
    }
    for (std::size_t i = 0; i < parameters.size(); ++i)
        if (types[i].IsNull() && !inner.tables[i])
            inner.tables[i] = CreateTemporary(parameters[i].name, *FindTableType(parameters[i].type), true);
    const int before = transactions;
    connection.SetStatus("EXECUTE", transactions);
    {
        Visit visit(*this, inner);
        try {
            Compiling([&] { CheckAll(*code); });
            RunBlock(code->definition->body);
        } catch (const ScopeEnd &) {
            inner.returnValue = Value::Int(-6);
        }
    }
    for (std::size_t i = 0; i < arguments.size(); ++i)
        if (arguments[i].output)
            arguments[i].value = inner.variables[static_cast<std::size_t>(places[i])];
    if (transactions != before && !(options.implicitTransactions && before == 0)) // it began the caller's
        throw Error(266,
                    "Transaction count after EXECUTE indicates a mismatching number of BEGIN and COMMIT statements. "
                    "Previous count = " +
                        std::to_string(before) + ", current count = " + std::to_string(transactions) + ".",
                    16, 2);
    return inner.returnValue.IsNull() ? 0 : static_cast<int>(inner.returnValue.Int64());
}

void Executor::RunText(const std::string &text, std::span<Parameter> parameters)
{
    const AtEnd restore{[this, outer = options.dialect] { options.dialect = outer; }};
    if (const ModulePtr &module = frame->code->module) { // its text is read as the procedure is
        options.dialect.ansiNulls = module->ansiNulls;
        options.dialect.quotedIdentifier = module->quotedIdentifier;
    }
    Frame inner;
    Compiling([&] { inner.code = Compile(text, &inner.literals, parameters); });
    for (const Parameter &parameter : parameters)
        inner.variables.push_back(parameter.value);
    {
        Visit visit(*this, inner);
        try {
            Compiling([&] { CheckAll(*inner.code); });
            RunBlock(inner.code->statements);
        } catch (const ScopeEnd &) {
        }
    }
    for (std::size_t i = 0; i < parameters.size(); ++i)
        if (parameters[i].output)
            parameters[i].value = inner.variables[i];
}

void Executor::InsertExecute(const InsertStatement &statement)
{
    if (insertingExecute)
        throw Error(8164, "An INSERT EXEC statement cannot be nested.");
    if (options.implicitTransactions && transactions == 0)
        Begin();
    Capture capture(*results);
    Results *const outer = std::exchange(results, &capture);
    insertingExecute = true;
    struct Restore {
        Executor &executor;
        Results *results;
        ~Restore()
        {
            executor.results = results;
            executor.insertingExecute = false;
        }
    };
    {
        Restore restore{*this, outer};
        Execute(*statement.execute);
    }
    std::int64_t rows = 0;
    std::unique_ptr<Unit> unit;
    for (auto &[types, values] : capture.sets) {
        Binder binder(*this, options.dialect);
        const std::unique_ptr<Plan> plan = binder.InsertRow(statement, types);
        Permit(*plan);
        if (!unit)
            unit = std::make_unique<Unit>(*this, plan->database, true);
        const TablePtr table = plan->target;
        IdentityState *const outerIdentity = identity;
        const Column *const outerColumn = identityColumn;
        TakeIdentity(*table);
        RowChanges changed;
        changed.table = table;
        {
            Running running(*this, plan->main, plan.get(), {});
            for (const auto &row : values) {
                running.Bind(row);
                while (running.Step()) {
                    auto &fresh = changed.inserted.emplace_back();
                    int place = 0;
                    for (const Column &column : table->columns)
                        if (!column.IsComputed())
                            fresh.push_back(Value::Column(running.Statement(), ++place, column.type));
                }
                running.Again();
                ++rows;
            }
        }
        identity = outerIdentity;
        identityColumn = outerColumn;
        if (plan->withRows)
            FireTriggers(changed, false);
    }
    if (unit)
        unit->Keep();
    rowCount = static_cast<int>(rows);
    errorNumber = 0;
    if (!options.noCount)
        results->Count(rows);
}

// ---------------------------------------------------------------- functions

Value Executor::CallFunction(const ModulePtr &function, std::span<sqlite3_value *const> arguments)
{
    const std::shared_ptr<Code> code = CompileModule(function);
    if (code->checkedStamp != catalog.Stamp()) {
        Binder binder(*this, options.dialect);
        for (std::size_t i = 0; i < code->parameterCount; ++i)
            code->variables[i].variable.type =
                binder.FindType(code->definition->parameters[i].type, TypePlace::Declaration);
    }
    std::vector<Value> values;
    for (std::size_t i = 0; i < arguments.size(); ++i)
        values.push_back(Value::From(arguments[i], code->variables[i].variable.type));
    return RunFunction(function, std::move(values));
}

// EXEC @value = function ...
Value Executor::CallScalar(const ModulePtr &function, std::span<Parameter> arguments)
{
    const std::vector<ParameterDef> &parameters = CompileModule(function)->definition->parameters;
    Binder binder(*this, options.dialect);
    std::vector<Type> types;
    for (const ParameterDef &parameter : parameters)
        types.push_back(binder.FindType(parameter.type, TypePlace::Declaration));
    std::vector<int> places;
    return RunFunction(function, MatchArguments(function->name, parameters, types, arguments, places));
}

Value Executor::RunFunction(const ModulePtr &function, std::vector<Value> values)
{
    const std::shared_ptr<Code> code = CompileModule(function);
    Frame inner;
    inner.code = code;
    inner.isFunction = true;
    inner.variables = std::move(values);
    const int rows = rowCount, error = errorNumber;
    {
        Visit visit(*this, inner);
        options.noCount = true; // a function has nothing to tell but its value
        CheckAll(*code);
        RunBlock(code->definition->body);
    }
    rowCount = rows;
    errorNumber = error;
    return inner.returnValue;
}

void Executor::CallTableFunction(const ModulePtr &function, std::span<const Value> arguments,
                                 const RowSource::Emit &emit)
{
    const std::shared_ptr<Code> code = CompileModule(function);
    Frame inner;
    inner.code = code;
    inner.isFunction = true;
    inner.variables.assign(arguments.begin(), arguments.end());
    const int rows = rowCount, error = errorNumber;
    Visit visit(*this, inner);
    options.noCount = true;
    CheckAll(*code);
    RunBlock(code->definition->body);
    rowCount = rows;
    errorNumber = error;

    const TablePtr table = inner.tables[code->parameterCount];
    Binder binder(*this, options.dialect);
    Query all;
    all.items.emplace_back().expr = std::make_unique<Expr>(ExprKind::Star);
    all.from = std::make_unique<TableSource>();
    all.from->name.name = code->definition->returnTable;
    const std::unique_ptr<Plan> plan = binder.Select(all);
    Running running(*this, plan->main, nullptr, {});
    std::vector<Value> row(plan->main.types.size());
    while (running.Step()) {
        for (std::size_t i = 0; i < row.size(); ++i)
            row[i] = running.Column(static_cast<int>(i));
        emit(row);
    }
}

std::shared_ptr<RowSource> Executor::FunctionRows(const ModulePtr &function, const std::vector<Type> &parameters)
{
    class FunctionSource : public RowSource
    {
    public:
        FunctionSource(Executor &executor, ModulePtr function, std::vector<Type> types)
            : executor(executor), function(std::move(function)), types(std::move(types))
        {
        }
        void Produce(std::span<sqlite3_value *const> arguments, const Emit &emit) override
        {
            std::vector<Value> values;
            for (std::size_t i = 0; i < types.size(); ++i)
                values.push_back(Value::From(arguments[i], types[i]));
            executor.CallTableFunction(function, values, emit);
        }

    private:
        Executor &executor;
        ModulePtr function;
        std::vector<Type> types;
    };
    return std::make_shared<FunctionSource>(*this, function, parameters);
}

} // namespace korvelsql
