#include "localserver/language/SystemCalls.h"

#include "localserver/language/Definitions.h"
#include "localserver/language/Parser.h"
#include "localserver/language/Unit.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Sql.h"

#include <algorithm>

namespace korvelsql
{
const std::vector<SystemCalls::Entry> &SystemCalls::Entries()
{
    static const std::vector<Entry> entries = {
        {"sp_addtype", {"@typename", "@phystype", "?@nulltype", "?@owner"}, &SystemCalls::AddType},
        {"sp_droptype", {"@typename"}, &SystemCalls::DropType},
        {"sp_refreshview", {"@viewname"}, &SystemCalls::RefreshView},
        {"sp_refreshsqlmodule", {"@name", "?@namespace"}, &SystemCalls::RefreshView},
        {"sp_rename", {"@objname", "@newname", "?@objtype"}, &SystemCalls::Rename},
        {"sp_helptext", {"@objname", "?@columnname"}, &SystemCalls::HelpText},
        {"dbcc checkident", {"@table", "?@reseed", "?@value"}, &SystemCalls::CheckIdentity},
        {"sp_recompile", {"?@objname"}, &SystemCalls::Nothing},
        {"update statistics", {"@table"}, &SystemCalls::UpdateStatistics},
        {"sp_updatestats", {"?@resample"}, &SystemCalls::UpdateAllStatistics},
        {"sp_createstats", {"?@indexonly", "?@fullscan", "?@norecompute"}, &SystemCalls::Nothing},
        {"sp_tableoption", {"?@table", "?@option", "?@value"}, &SystemCalls::Nothing},
        {"sp_fulltext_database", {"?@action"}, &SystemCalls::Nothing},
        {"sp_fulltext_catalog", {"?@ftcat", "?@action", "?@path"}, &SystemCalls::Nothing},
        {"sp_fulltext_table", {"@tabname", "@action", "?@ftcat", "?@keyname"}, &SystemCalls::FullTextTable},
        {"sp_fulltext_column",
         {"@tabname", "@colname", "@action", "?@language", "?@type_colname"},
         &SystemCalls::FullTextColumn},
        {"sp_settriggerorder", {"?@triggername", "?@order", "?@stmttype", "?@namespace"}, &SystemCalls::Nothing},
        {"dbcc freeproccache", {"?"}, &SystemCalls::Nothing},
        {"dbcc dropcleanbuffers", {"?"}, &SystemCalls::Nothing},
        {"dbcc checkdb", {"?", "?"}, &SystemCalls::CheckDatabase},
        {"dbcc updateusage", {"?", "?"}, &SystemCalls::Nothing},
        {"dbcc shrinkdatabase", {"?", "?"}, &SystemCalls::Nothing},
        {"dbcc dbreindex", {"?", "?", "?"}, &SystemCalls::Nothing},
    };
    return entries;
}

bool SystemCalls::Run(const std::string &name, const std::string &in, std::vector<Parameter> &arguments, int &returned)
{
    database = in;
    if (name == "sp_executesql") {
        ExecuteSql(arguments);
        returned = 0;
        return true;
    }
    const auto entry = std::find_if(Entries().begin(), Entries().end(),
                                    [&](const Entry &candidate) { return candidate.name == name; });
    if (entry == Entries().end())
        return false;
    std::vector<ParameterDef> parameters;
    std::vector<Type> types;
    for (std::string_view parameter : entry->parameters) {
        ParameterDef &definition = parameters.emplace_back();
        if (parameter.starts_with("?")) {
            definition.defaultValue = std::make_unique<Expr>(ExprKind::Literal);
            parameter.remove_prefix(1);
        }
        definition.name = parameter;
        types.emplace_back(TypeId::NVarChar, 4000);
    }
    std::vector<int> places;
    std::vector<Value> values = executor.MatchArguments(name, parameters, types, arguments, places);
    returned = (this->*entry->call)(values);
    executor.errorNumber = 0;
    return true;
}

void SystemCalls::ExecuteSql(std::vector<Parameter> &arguments)
{
    const auto isUnicode = [](const Parameter &argument) {
        return argument.value.IsNull() || argument.value.GetType().IsUnicode();
    };
    if (arguments.empty())
        throw Error(201,
                    "Procedure or function 'sp_executesql' expects parameter '@statement', which was not supplied.", 16,
                    4);
    if (!isUnicode(arguments[0]))
        throw Error(214, "Procedure expects parameter '@statement' of type 'ntext/nchar/nvarchar'.", 16, 2);
    if (arguments.size() > 1 && !isUnicode(arguments[1]))
        throw Error(214, "Procedure expects parameter '@params' of type 'ntext/nchar/nvarchar'.", 16, 3);
    const std::string text = arguments[0].value.Bytes();
    std::vector<Parameter> variables;
    std::vector<int> places;
    if (arguments.size() > 1) {
        const std::string list = arguments[1].value.Bytes();
        const std::vector<Token> tokens = Cut(list, {});
        const std::vector<ParameterDef> parameters = Parser(list, tokens).ParseParameterList();
        Binder binder(executor, executor.options.dialect);
        std::vector<Type> types;
        for (const ParameterDef &parameter : parameters)
            types.push_back(binder.FindType(parameter.type, TypePlace::Declaration));
        const std::span<Parameter> given = std::span(arguments).subspan(2);
        std::vector<Value> values;
        try {
            values = executor.MatchArguments("", parameters, types, given, places);
        } catch (const Error &error) {
            if (error.number != 201)
                throw;
            const std::string missing = error.text.substr(error.text.find("expects parameter") + 18);
            throw Error(8178, "The parameterized query '(" + list + ")" + text + "' expects the parameter " + missing);
        }
        for (std::size_t i = 0; i < parameters.size(); ++i) {
            Parameter &variable = variables.emplace_back();
            variable.name = parameters[i].name;
            variable.type = types[i];
            variable.value = values[i];
            variable.output = parameters[i].output;
        }
    }
    executor.RunText(text, variables);
    for (std::size_t i = 2; i < arguments.size(); ++i)
        if (arguments[i].output)
            arguments[i].value = variables[static_cast<std::size_t>(places[i - 2])].value;
}

int SystemCalls::AddType(std::span<Value> values)
{
    const std::string text = values[1].Bytes();
    const std::vector<Token> tokens = Cut(text, {});
    CreateTypeStatement statement(StatementKind::CreateType);
    statement.name.name = values[0].Bytes();
    statement.name.database = database;
    statement.base = Parser(text, tokens).ParseLoneType();
    if (!values[2].IsNull()) {
        const std::string null = UpperCase(values[2].Bytes());
        statement.nullable = null != "NOT NULL" && null != "NONULL";
    }
    Definitions(executor).Run(statement);
    return 0;
}

int SystemCalls::DropType(std::span<Value> values)
{
    Catalog &catalog = executor.catalog;
    const std::string name = values[0].Bytes();
    Definitions(executor).PermitChange(database, "CREATE TYPE");
    if (!catalog.FindType(database, name))
        throw Error(15105, "The type '" + name + "' doesn't exist.");
    Executor::Unit unit(executor, database, true);
    Sql use(executor.connection.Handle(),
            "SELECT 1 FROM " + executor.connection.Schema(database) + "\"sys$columns\" WHERE userType = ?1 AND id > 0");
    if (use.With(name).Row())
        throw Error(15180, "Cannot drop. The data type is being used.");
    use.Reset();
    catalog.DropType(database, name);
    unit.Keep();
    return 0;
}

namespace
{
ObjectName NameFrom(const std::string &text)
{
    const std::vector<Token> tokens = Cut(text, {});
    std::vector<std::string> parts;
    for (const Token &token : tokens)
        if (token.kind == TokenKind::Word || token.kind == TokenKind::QuotedWord)
            parts.emplace_back(token.Word());
    ObjectName name;
    if (parts.empty())
        return name;
    name.name = parts.back();
    if (parts.size() > 1)
        name.schema = parts[parts.size() - 2];
    if (parts.size() > 2)
        name.database = parts[parts.size() - 3];
    return name;
}

} // namespace

int SystemCalls::RefreshView(std::span<Value> values)
{
    const ObjectName name = NameFrom(values[0].Bytes());
    const auto view = std::dynamic_pointer_cast<const Module>(executor.catalog.Find(database, name.schema, name.name));
    if (!view)
        throw Error(15009, "The object '" + values[0].Bytes() + "' does not exist in database '" + database +
                               "' or is invalid for this operation.");
    Definitions(executor).PermitChange(database, "CREATE VIEW");
    if (view->kind == ObjectKind::View)
        Definitions(executor).RefreshView(view);
    return 0;
}

int SystemCalls::FullTextTable(std::span<Value> values)
{
    const std::string action = LowerCase(values[1].Bytes());
    const bool creates = action == "create";
    if (!creates && action != "drop")
        return 0; // activate, start_full ...: an index is always up to date
    FullTextStatement statement(creates ? StatementKind::CreateFullText : StatementKind::DropFullText, 0);
    statement.table = NameFrom(values[0].Bytes());
    statement.keyIndex = values[3].Bytes();
    Definitions(executor).Run(statement);
    return 0;
}

int SystemCalls::FullTextColumn(std::span<Value> values)
{
    const std::string action = LowerCase(values[2].Bytes());
    if (action != "add" && action != "drop")
        throw Error(15600, "An invalid parameter or option was specified for procedure 'sp_fulltext_column'.", 15);
    using Action = FullTextStatement::Action;
    FullTextStatement statement(StatementKind::CreateFullText, 0);
    statement.action = action == "add" ? Action::AddColumns : Action::DropColumns;
    statement.table = NameFrom(values[0].Bytes());
    statement.columns = {{values[1].Bytes(), values[4].Bytes()}};
    Definitions(executor).Run(statement);
    return 0;
}

int SystemCalls::Rename(std::span<Value> values)
{
    const std::string kind = values[2].IsNull() ? "OBJECT" : UpperCase(values[2].Bytes());
    const std::string fresh = values[1].Bytes();
    const ObjectName name = NameFrom(values[0].Bytes());
    if (kind == "COLUMN") {
        const auto table =
            std::dynamic_pointer_cast<const Table>(executor.catalog.Find(database, name.database, name.schema));
        if (!table || !table->Find(name.name))
            throw Error(15248, "Either the parameter @objname is ambiguous or the claimed @objtype (COLUMN) is wrong.",
                        11);
        Definitions(executor).RenameColumn(*table, name.name, fresh);
        return 0;
    }
    if (kind == "INDEX" || kind == "USERDATATYPE" || kind == "DATABASE")
        throw Error(40510, "sp_rename of " + LowerCase(kind) + " is not supported by the local server.");
    const ObjectPtr object = executor.catalog.Find(database, name.schema, name.name);
    if (!object)
        throw Error(15225,
                    "No item by the name of '" + values[0].Bytes() + "' could be found in the current database '" +
                        database + "', given that @itemtype was input as '(null)'.",
                    11);
    if (object->kind == ObjectKind::Table) {
        Definitions(executor).RenameTable(*std::static_pointer_cast<const Table>(object), fresh);
        return 0;
    }
    Definitions(executor).PermitChange(database, "CREATE PROCEDURE");
    Executor::Unit unit(executor, database, true);
    executor.catalog.Rename(*object, fresh);
    unit.Keep();
    return 0;
}

int SystemCalls::HelpText(std::span<Value> values)
{
    const ObjectName name = NameFrom(values[0].Bytes());
    const auto module =
        std::dynamic_pointer_cast<const Module>(executor.catalog.Find(database, name.schema, name.name));
    if (!module)
        throw Error(15009, "The object '" + values[0].Bytes() + "' does not exist in database '" + database +
                               "' or is invalid for this operation.");
    if (!executor.frame->code->module)
        executor.Permit(database, module->Guarded(), "VIEW DEFINITION");
    ResultColumn column;
    column.name = "Text";
    column.type = Type(TypeId::NVarChar, 255);
    executor.results->Columns({column});
    std::size_t at = 0;
    while (at < module->text.size()) {
        std::size_t end = module->text.find('\n', at);
        end = end == std::string::npos ? module->text.size() : end + 1;
        const Value line = Value::Bytes(column.type, module->text.substr(at, end - at));
        executor.results->Row(std::span(&line, 1));
        at = end;
    }
    executor.results->EndRows();
    return 0;
}

int SystemCalls::CheckIdentity(std::span<Value> values)
{
    const ObjectName name = NameFrom(values[0].Bytes());
    const std::string in = name.database.empty() ? database : name.database;
    const auto table = std::dynamic_pointer_cast<const Table>(executor.catalog.Find(in, name.schema, name.name));
    if (!table || !table->Identity())
        throw Error(7998, "Checking identity information: '" + name.name + "' has no identity column.");
    Definitions(executor).PermitChange(in, "CREATE TABLE");
    const std::string mode = values[1].IsNull() ? "RESEED" : UpperCase(values[1].Bytes());
    const Value current = executor.IdentityOf(table->name);
    std::optional<std::int64_t> next;
    if (mode == "RESEED" && !values[2].IsNull()) {
        next = Convert(values[2], TypeId::BigInt, executor.connection.GetSettings()).Int64();
    } else if (mode == "RESEED") {
        Sql largest(executor.connection.Handle(),
                    "SELECT max(" + Quoted(table->Identity()->stored) + ") FROM " + table->location);
        if (largest.Row() && !largest.IsNull(0) && (current.IsNull() || largest.Int(0) > current.Int64()))
            next = largest.Int(0);
    }
    if (next) {
        Executor::Unit unit(executor, in, false);
        executor.identities[{table->database, table->id}] = {next, true};
        unit.Keep();
    }
    executor.ShowMessage({7998, 0, 1, 1, "",
                          "Checking identity information: current identity value '" +
                              (current.IsNull() ? "NULL" : current.ToString()) + "', current column value '" +
                              (next               ? std::to_string(*next)
                               : current.IsNull() ? "NULL"
                                                  : current.ToString()) +
                              "'."});
    return 0;
}

// What SQLite's planner knows of the tables: a sample is enough, see Connection::Start.
int SystemCalls::UpdateStatistics(std::span<Value> values)
{
    const ObjectName name = NameFrom(values[0].Bytes());
    if (name.IsTemporary())
        return 0;
    const std::string in = name.database.empty() ? database : name.database;
    const auto table = std::dynamic_pointer_cast<const Table>(executor.catalog.Find(in, name.schema, name.name));
    if (!table)
        throw Error(2706, "Table '" + name.name + "' does not exist.", 11, 6);
    Analyze(in, table->location);
    return 0;
}

int SystemCalls::UpdateAllStatistics(std::span<Value>)
{
    const std::string schema = executor.connection.Schema(database); // with its point
    Analyze(database, schema.substr(0, schema.size() - 1));
    return 0;
}

void SystemCalls::Analyze(const std::string &in, const std::string &what)
{
    Definitions(executor).PermitChange(in, "CREATE TABLE");
    Executor::Unit unit(executor, in, false);
    korvelsql::Execute(executor.connection.Handle(), "ANALYZE " + what);
    unit.Keep();
}

int SystemCalls::CheckDatabase(std::span<Value> values)
{
    const std::string name = values[0].IsNull() || values[0].Bytes() == "0" ? database : values[0].Bytes();
    Definitions(executor).PermitChange(name, "CREATE TABLE");
    int found = 0;
    Sql check(executor.connection.Handle(), "PRAGMA " + executor.connection.Schema(name) + "integrity_check(100)");
    while (check.Row())
        if (const std::string text = check.Text(0); text != "ok") {
            executor.ShowMessage({8939, 16, 98, 1, "", "Table error: " + text});
            ++found;
        }
    executor.ShowMessage({8989, 10, 1, 1, "",
                          "CHECKDB found 0 allocation errors and " + std::to_string(found) +
                              " consistency errors in database '" + name + "'."});
    return 0;
}

int SystemCalls::Nothing(std::span<Value>)
{
    return 0;
}

} // namespace korvelsql
