// CREATE and ALTER of procedures, functions, views and triggers.
#include "localserver/language/Definitions.h"
#include "localserver/language/Lexer.h"
#include "localserver/language/Parser.h"
#include "localserver/language/Running.h"
#include "localserver/language/Unit.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Sql.h"

#include <algorithm>
#include <functional>

namespace korvelsql
{
void Definitions::CreateModule(const ModuleStatement &statement)
{
    using What = ModuleStatement::What;
    const std::string database = DatabaseOf(statement.name);
    if (!statement.name.database.empty())
        throw LocatedError(
            statement.line, 166,
            "'CREATE/ALTER' does not allow specifying the database name as a prefix to the object name.");
    PermitChange(database, statement.what == What::View ? "CREATE VIEW" : "CREATE PROCEDURE");
    Executor::Unit unit(executor, database, true);
    std::string schema = statement.name.schema.empty() ? "dbo" : statement.name.schema;
    if (statement.what == What::Trigger) // it belongs to the schema of its table
        if (const ObjectPtr target = catalog.Find(database, statement.table.schema, statement.table.name))
            schema = target->schema;
    const auto old = std::dynamic_pointer_cast<const Module>(catalog.Find(database, schema, statement.name.name));
    if (statement.alter && !old)
        throw Error(208, "Invalid object name '" + statement.name.ToString() + "'.", 16, 6);
    CheckSchema(database, schema);
    if (!statement.alter && !(statement.orAlter && old))
        CheckName(database, schema, statement.name.name);

    auto module = std::make_shared<Module>();
    static constexpr ObjectKind kinds[] = {ObjectKind::Procedure,      ObjectKind::ScalarFunction,
                                           ObjectKind::InlineFunction, ObjectKind::TableFunction,
                                           ObjectKind::View,           ObjectKind::Trigger};
    module->kind = kinds[static_cast<int>(statement.what)];
    module->id = old ? old->id : catalog.NewId(database);
    module->database = database;
    module->schema = schema;
    module->name = old ? old->name : statement.name.name;
    module->text = executor.frame->code->text;
    module->ansiNulls = executor.options.dialect.ansiNulls;
    module->quotedIdentifier = executor.options.dialect.quotedIdentifier;

    std::vector<Type> types = ParameterTypes(statement);
    const bool isQuery = statement.what == What::View || statement.what == What::InlineFunction;
    if (statement.what == What::Trigger)
        SetTrigger(statement, *module);
    else if (isQuery)
        SetColumns(statement, types, *module);
    else if (statement.what == What::TableFunction) {
        Table table;
        table.name = statement.returnTable;
        table.temporary = table.variable = true;
        for (const ColumnDef &column : statement.returnDef->columns)
            table.columns.push_back(MakeColumn(table, column));
        module->columns = table.columns;
    }
    if (!isQuery)
        CheckBody(statement, module);
    if (module->kind != ObjectKind::View && module->kind != ObjectKind::Procedure &&
        module->kind != ObjectKind::Trigger)
        CheckRepeats(*module);

    std::vector<ParameterDef> parameters;
    if (statement.what == What::ScalarFunction) { // its value is a parameter without a name
        parameters.emplace_back();
        parameters[0].type = statement.returns;
        parameters[0].output = true;
        types.insert(types.begin(),
                     Binder(executor, executor.options.dialect).FindType(statement.returns, TypePlace::Declaration));
    }
    for (const ParameterDef &parameter : statement.parameters) {
        ParameterDef &copy = parameters.emplace_back();
        copy.name = parameter.name;
        copy.type = parameter.type;
        copy.output = parameter.output;
        if (parameter.defaultValue)
            copy.defaultValue = std::make_unique<Expr>(ExprKind::Literal);
    }
    catalog.Save(*module, parameters, types);
    unit.Keep();
}

std::vector<Type> Definitions::ParameterTypes(const ModuleStatement &statement)
{
    Binder binder(executor, executor.options.dialect);
    std::vector<Type> types;
    for (const ParameterDef &parameter : statement.parameters) {
        const bool isTable = executor.FindTableType(parameter.type) != nullptr;
        if (isTable && statement.what != ModuleStatement::What::Procedure)
            throw Error(40510, "A table as parameter of a function is not supported by the local server.");
        if (isTable != parameter.readOnly)
            throw Error(isTable ? 352 : 346,
                        isTable ? "The table-valued parameter \"" + parameter.name +
                                      "\" must be declared with the READONLY option."
                                : "The parameter \"" + parameter.name +
                                      "\" can not be declared READONLY since it is not a table-valued parameter.");
        types.push_back(isTable ? Type() : binder.FindType(parameter.type, TypePlace::Declaration));
    }
    return types;
}

void Definitions::SetTrigger(const ModuleStatement &statement, Module &module)
{
    const TablePtr table = executor.TriggeredTable(
        catalog.Find(module.database, statement.table.schema, statement.table.name), statement.insteadOf);
    if (!table)
        throw Error(8197, "The object '" + statement.table.name + "' does not exist or is invalid for this operation.",
                    16, 4);
    if (!statement.name.schema.empty() && !SameWord(statement.name.schema, table->schema))
        throw Error(2103,
                    "Cannot alter trigger '" + statement.name.ToString() +
                        "' because its schema is different from the schema of the target table or view.",
                    15);
    for (const Trigger &other : table->triggers)
        for (const auto &[both, word] : {std::pair(other.onInsert && statement.onInsert, "INSERT"),
                                         std::pair(other.onUpdate && statement.onUpdate, "UPDATE"),
                                         std::pair(other.onDelete && statement.onDelete, "DELETE")})
            if (both && other.insteadOf && statement.insteadOf && other.id != module.id)
                throw Error(2111, "Cannot create trigger '" + module.name + "' on table '" + table->name +
                                      "' because an INSTEAD OF " + word + " trigger already exists on this object.");
    module.table = table->id;
    module.trigger = {module.id,          module.name,        module.schema,       statement.onInsert,
                      statement.onUpdate, statement.onDelete, statement.insteadOf, false};
}

// The columns of a view or an inline function are those that its query gives now.
void Definitions::SetColumns(const ModuleStatement &statement, const std::vector<Type> &types, Module &module)
{
    std::map<std::string, Type> parameters;
    for (std::size_t i = 0; i < types.size(); ++i)
        parameters[LowerCase(statement.parameters[i].name)] = types[i];
    const std::vector<ResultColumn> columns =
        Binder(executor, executor.options.dialect).ModuleColumns(*statement.query, parameters);
    if (!statement.columns.empty() && statement.columns.size() != columns.size())
        throw columns.size() > statement.columns.size()
            ? LocatedError(statement.line, 8158,
                           "'" + module.name + "' has more columns than were specified in the column list.", 16)
            : LocatedError(
                  statement.line, 4502,
                  "View or function '" + module.name + "' has more column names specified than columns defined.", 16);
    for (const ResultColumn &result : columns) {
        Column column;
        column.id = static_cast<int>(module.columns.size()) + 1;
        column.name = statement.columns.empty() ? result.name : statement.columns[module.columns.size()];
        if (column.name.empty())
            throw LocatedError(statement.line, 4511,
                               "Create View or Function failed because no column name was specified for column " +
                                   std::to_string(column.id) + ".",
                               16);
        if (std::any_of(module.columns.begin(), module.columns.end(),
                        [&](const Column &other) { return SameWord(other.name, column.name); }))
            throw LocatedError(statement.line, 4506,
                               "Column names in each view or function must be unique. Column name '" + column.name +
                                   "' in view or function '" + module.name + "' is specified more than once.",
                               16);
        column.stored = column.name;
        column.type = result.type;
        column.userType = result.userType;
        column.nullable = result.nullable;
        module.columns.push_back(std::move(column));
    }
}

// What can be compiled must compile; missing tables may come later.
void Definitions::CheckBody(const ModuleStatement &statement, const std::shared_ptr<const Module> &module)
{
    Frame inner;
    inner.code = executor.CompileModule(module);
    RowChanges changed;
    if (module->kind == ObjectKind::Trigger) {
        changed.table = executor.TriggeredTable(catalog.Find(module->database, module->table), true);
        inner.changed = &changed;
    }
    inner.isFunction = module->kind == ObjectKind::ScalarFunction || module->kind == ObjectKind::TableFunction;
    Executor::Visit visit(executor, inner);
    for (const ParameterDef &parameter : statement.parameters)
        if (parameter.defaultValue && parameter.defaultValue->kind == ExprKind::Default)
            throw LocatedError(statement.line, 156, "Incorrect syntax near the keyword 'DEFAULT'.");
    executor.CheckAll(*inner.code);
    if (inner.isFunction)
        CheckFunction(*inner.code);
}

// A function doesn't leave its answer to chance.
void Definitions::CheckRepeats(const Module &function)
{
    const std::vector<Token> tokens = Cut(function.text, {function.quotedIdentifier});
    for (std::size_t i = 0; i + 1 < tokens.size(); ++i)
        for (const char *name : {"rand", "newid", "newsequentialid"})
            if (tokens[i].kind == TokenKind::Word && SameWord(tokens[i].word, name) && tokens[i + 1].word == "(")
                throw LocatedError(
                    tokens[i].line, 443,
                    std::string("Invalid use of a side-effecting operator '") + name + "' within a function.", 16);
}

static constexpr std::pair<StatementKind, const char *> NotInFunctions[] = {
    {StatementKind::SetOption, "SET OPTION ON"},
    {StatementKind::Try, "BEGIN TRY"},
    {StatementKind::Print, "PRINT"},
    {StatementKind::RaisError, "RAISERROR"},
    {StatementKind::Throw, "THROW"},
    {StatementKind::WaitFor, "WAITFOR"},
    {StatementKind::BeginTransaction, "BEGIN TRANSACTION"},
    {StatementKind::Commit, "COMMIT TRANSACTION"},
    {StatementKind::Rollback, "ROLLBACK TRANSACTION"},
    {StatementKind::CreateTable, "CREATE TABLE"},
    {StatementKind::AlterTable, "ALTER TABLE"},
    {StatementKind::DropObject, "DROP OBJECT"},
    {StatementKind::Truncate, "TRUNCATE TABLE"}};

// A function changes nothing but its own variables and tables, and ends with RETURN.
void Definitions::CheckFunction(const Code &code)
{
    const std::function<void(const Statement &)> check = [&](const Statement &statement) {
        const auto refuse = [&](const std::string &what) {
            throw LocatedError(statement.line, 443,
                               "Invalid use of a side-effecting operator '" + what + "' within a function.", 16);
        };
        const auto &plan = code.plans[static_cast<std::size_t>(statement.index)];
        switch (statement.kind) {
        case StatementKind::Select:
            if (statement.As<SelectStatement>().query->into.IsGiven())
                refuse("SELECT INTO");
            if (plan && plan->assigned.empty())
                throw LocatedError(statement.line, 444,
                                   "Select statements included within a function cannot return data to a client.", 16);
            break;
        case StatementKind::Insert:
        case StatementKind::Update:
        case StatementKind::Delete:
            if (statement.kind == StatementKind::Insert && statement.As<InsertStatement>().execute)
                refuse("INSERT EXEC");
            if (plan && !plan->database.empty())
                refuse(statement.kind == StatementKind::Insert   ? "INSERT"
                       : statement.kind == StatementKind::Update ? "UPDATE"
                                                                 : "DELETE");
            break;
        case StatementKind::If:
        case StatementKind::While: {
            const auto &branch = statement.As<IfStatement>();
            check(*branch.body);
            if (branch.otherwise)
                check(*branch.otherwise);
            break;
        }
        case StatementKind::Block:
            for (const StatementPtr &inner : statement.As<BlockStatement>().body)
                check(*inner);
            break;
        case StatementKind::Execute:
            if (!statement.As<ExecuteStatement>().text.empty())
                refuse("EXECUTE STRING");
            break;
        default:
            for (const auto &[kind, what] : NotInFunctions)
                if (statement.kind == kind)
                    refuse(what);
            if (statement.kind > StatementKind::CreateTable && statement.kind != StatementKind::Ignored)
                refuse("CREATE, ALTER or DROP");
            break;
        }
    };
    const Block *body = &code.definition->body;
    for (const StatementPtr &statement : *body)
        check(*statement);
    while (!body->empty() && body->back()->kind == StatementKind::Block)
        body = &static_cast<const BlockStatement &>(*body->back()).body;
    if (body->empty() || body->back()->kind != StatementKind::Return)
        throw LocatedError(code.definition->line, 455,
                           "The last statement included within a function must be a return statement.", 16);
}

void Definitions::RefreshView(const ModulePtr &view)
{
    const ModuleStatement &definition = executor.Parsed(*view);
    auto fresh = std::make_shared<Module>(*view);
    fresh->columns.clear();
    Dialect dialect = executor.options.dialect;
    dialect.ansiNulls = view->ansiNulls;
    Binder binder(executor, dialect);
    for (const ResultColumn &result : binder.ModuleColumns(*definition.query, {})) {
        Column column;
        column.id = static_cast<int>(fresh->columns.size()) + 1;
        column.name = definition.columns.empty() ? result.name : definition.columns[fresh->columns.size()];
        column.stored = column.name;
        column.type = result.type;
        column.userType = result.userType;
        column.nullable = result.nullable;
        fresh->columns.push_back(std::move(column));
    }
    Executor::Unit unit(executor, view->database, true);
    catalog.Save(*fresh, {}, {});
    unit.Keep();
}

void Definitions::SwitchTriggers(const TriggerStatement &statement)
{
    const std::string database = DatabaseOf(statement.table);
    const TablePtr table =
        executor.TriggeredTable(catalog.Find(database, statement.table.schema, statement.table.name), true);
    if (!table)
        throw Error(4902, "Cannot find the object \"" + statement.table.name +
                              "\" because it does not exist or you do not have permissions.");
    PermitChange(database, "CREATE PROCEDURE");
    Executor::Unit unit(executor, database, true);
    std::size_t found = 0;
    for (const Trigger &trigger : table->triggers) {
        const bool named = statement.triggers.empty() ||
                           std::any_of(statement.triggers.begin(), statement.triggers.end(),
                                       [&](const ObjectName &name) { return SameWord(name.name, trigger.name); });
        if (!named)
            continue;
        ++found;
        Sql(connection.Handle(), "UPDATE " + connection.Schema(database) + "\"sys$objects\" SET flags = " +
                                     (statement.enable ? "flags & ~1" : "flags | 1") + " WHERE id = ?1")
            .With(trigger.id)
            .Run();
    }
    if (found < statement.triggers.size())
        throw Error(4902, "Cannot find the object \"" + statement.triggers[0].name +
                              "\" because it does not exist or you do not have permissions.");
    catalog.Changed(database);
    unit.Keep();
}

} // namespace korvelsql
