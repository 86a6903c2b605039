// Types, databases and schemas, new names, rights and logins.
#include "localserver/language/Definitions.h"
#include "localserver/language/Lexer.h"
#include "localserver/language/Parser.h"
#include "localserver/language/Running.h"
#include "localserver/language/Unit.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Sql.h"
#include "localserver/server/System.h"

#include <algorithm>

namespace korvelsql
{
void Definitions::CreateType(const CreateTypeStatement &statement)
{
    const std::string database = DatabaseOf(statement.name);
    if (TypeNamed(statement.name.name) || catalog.FindType(database, statement.name.name))
        throw Error(219, "The type '" + statement.name.name +
                             "' already exists, or you do not have permission to create it.");
    PermitChange(database, "CREATE TYPE");
    Binder binder(executor, executor.options.dialect);
    UserType type;
    type.name = statement.name.name;
    if (statement.table.empty())
        type.type = binder.FindType(statement.base, TypePlace::Declaration);
    type.nullable = statement.nullable.value_or(statement.table.empty());
    Executor::Unit unit(executor, database, true);
    catalog.SaveType(database, type);
    if (!statement.table.empty()) {
        Module definition;
        definition.kind = ObjectKind::TableType;
        definition.database = database;
        definition.id = catalog.NewId(database);
        definition.name = "TT_" + type.name;
        definition.text = statement.table;
        executor.DropTemporary(executor.CreateTemporary("@try", *ParseTableText(statement.table), true));
        catalog.Save(definition, {}, {});
    }
    unit.Keep();
}

void Definitions::CreateDatabase(const DatabaseStatement &statement)
{
    if (statement.kind == StatementKind::CreateSchema) {
        const std::string database = executor.CurrentDatabase();
        PermitChange(database, "CREATE SCHEMA");
        Executor::Unit unit(executor, database, true);
        catalog.Find(database, "", "sysobjects");
        if (Sql(connection.Handle(), "SELECT 1 FROM " + connection.Schema(database) + "\"sys$schemas\" WHERE name = ?1")
                .With(statement.names[0])
                .Row())
            throw Error(2714, "There is already an object named '" + statement.names[0] + "' in the database.", 16, 6);
        Sql(connection.Handle(), "INSERT INTO " + connection.Schema(database) + "\"sys$schemas\"(name) VALUES (?1)")
            .With(statement.names[0])
            .Run();
        unit.Keep();
        return;
    }
    const bool isNew = statement.kind == StatementKind::CreateDatabase,
               isOld = statement.kind == StatementKind::AlterDatabase;
    if (executor.transactions > 0)
        throw Error(226,
                    std::string(isNew   ? "CREATE"
                                : isOld ? "ALTER"
                                        : "DROP") +
                        " DATABASE statement not allowed within multi-statement transaction.",
                    16, 6);
    if (isOld) {
        const bool isCurrent = SameWord(statement.names[0], "CURRENT") || SameWord(statement.names[0], "SCOPED");
        const std::string name = isCurrent ? executor.CurrentDatabase() : statement.names[0];
        if (!connection.GetServer().FindDatabase(name) ||
            (!connection.GetLogin().IsIn("dbcreator") && !connection.IsPermitted(name, "", "ALTER")))
            throw Error(5011,
                        "User does not have permission to alter database '" + name +
                            "', the database does not exist, or the database is not in a state that allows access "
                            "checks.",
                        14, 5);
        return;
    }
    if (!connection.GetLogin().IsIn("dbcreator"))
        throw Error(262, "CREATE DATABASE permission denied in database 'master'.", 14);
    for (const std::string &name : statement.names) {
        if (isNew) {
            connection.GetServer().CreateDatabase(name);
            continue;
        }
        if (statement.ifExists && !connection.GetServer().FindDatabase(name))
            continue;
        if (SameWord(name, connection.Database()))
            throw Error(3702, "Cannot drop database \"" + name + "\" because it is currently in use.", 16, 4);
        connection.Detach(name);
        connection.GetServer().DropDatabase(name);
        catalog.Forget();
    }
}

void Definitions::RenameTable(const Table &table, const std::string &name)
{
    PermitChange(table.database, "CREATE TABLE");
    CheckName(table.database, table.schema, name);
    Executor::Unit unit(executor, table.database, true);
    Table renamed = table;
    renamed.name = name;
    renamed.stored = Catalog::StoredName(table.schema, name);
    renamed.location = connection.Schema(table.database) + Quoted(renamed.stored);
    RemoveFullText(table);
    for (const Index &index : table.indexes)
        DropStoredIndex(table, index);
    korvelsql::Execute(connection.Handle(), "ALTER TABLE " + table.location + " RENAME TO " + Quoted(renamed.stored));
    for (const Index &index : table.indexes)
        CreateStoredIndex(renamed, index);
    BuildFullText(renamed);
    catalog.Save(renamed);
    unit.Keep();
}

void Definitions::RenameColumn(const Table &table, const std::string &column, const std::string &name)
{
    PermitChange(table.database, "CREATE TABLE");
    if (table.Find(name))
        throw Error(15335,
                    "Error: The new name '" + name +
                        "' is already in use as a COLUMN name and would cause a duplicate that is not permitted.",
                    11);
    if (std::any_of(table.columns.begin(), table.columns.end(),
                    [&](const Column &other) { return Mentions(other.computed, column); }) ||
        std::any_of(table.checks.begin(), table.checks.end(),
                    [&](const Check &check) { return Mentions(check.text, column); }))
        throw Error(15336,
                    "Object '" + table.name + "." + column +
                        "' cannot be renamed because the object participates in enforced dependencies.",
                    16);
    Executor::Unit unit(executor, table.database, true);
    Table renamed = table; // SQLite keeps the old name
    for (Column &candidate : renamed.columns)
        if (SameWord(candidate.name, column))
            candidate.name = name;
    for (Index &index : renamed.indexes)
        for (IndexColumn &part : index.columns)
            if (SameWord(part.name, column))
                part.name = name;
    for (ForeignKey &key : renamed.foreignKeys)
        for (std::string &part : key.columns)
            if (SameWord(part, column))
                part = name;
    for (auto *names : {&renamed.fullText, &renamed.fullTextTypes})
        std::replace_if(
            names->begin(), names->end(), [&](const std::string &part) { return SameWord(part, column); }, name);
    if (SameWord(renamed.fullTextKey, column))
        renamed.fullTextKey = name;
    catalog.Save(renamed);
    Sql(connection.Handle(),
        "UPDATE " + connection.Schema(table.database) +
            "\"sys$foreignKeyColumns\" SET otherName = ?3 WHERE otherName = ?2 AND id IN (SELECT id FROM " +
            connection.Schema(table.database) + "\"sys$foreignKeys\" WHERE otherObject = ?1)")
        .With(table.id, column, name)
        .Run();
    catalog.Changed(table.database);
    unit.Keep();
}

// ---------------------------------------------------------------- rights and logins: procedures of the server

void Definitions::Call(const std::string &procedure, std::vector<std::pair<std::string, std::string>> arguments)
{
    const SystemProcedure *system = FindSystemProcedure(procedure);
    if (!system)
        throw Error(2812, "Could not find stored procedure '" + procedure + "'.", 16, 62);
    std::vector<Value> values;
    for (const SystemProcedure::Argument &argument : system->arguments)
        values.emplace_back(argument.type);
    std::size_t next = 0;
    for (const auto &[name, text] : arguments) {
        std::size_t place = next++;
        for (std::size_t i = 0; !name.empty() && i < values.size(); ++i)
            if (SameWord(system->arguments[i].name, name))
                place = i;
        if (place < values.size() && !text.empty())
            values[place] = Convert(Value::Text(text), system->arguments[place].type, connection.GetSettings());
    }
    system->run(connection, values, *executor.results);
}

// Who may SELECT from a procedure could do nothing with it.
static bool Suits(const std::string &right, ObjectKind kind)
{
    const bool isProcedure = kind == ObjectKind::Procedure, isScalar = kind == ObjectKind::ScalarFunction;
    if (right == "EXECUTE")
        return isProcedure || isScalar;
    if (right == "REFERENCES")
        return !isProcedure;
    if (right == "SELECT")
        return !isProcedure && !isScalar;
    if (right == "INSERT" || right == "UPDATE" || right == "DELETE")
        return !isProcedure && !isScalar && kind != ObjectKind::TableFunction;
    return true;
}

void Definitions::ChangePermission(const PermissionStatement &statement)
{
    std::string guarded;
    if (statement.object.IsGiven()) {
        const ObjectPtr object =
            catalog.Find(DatabaseOf(statement.object), statement.object.schema, statement.object.name);
        if (!object)
            throw Error(15151, "Cannot find the object '" + statement.object.name +
                                   "', because it does not exist or you do not have permission.");
        for (const std::string &right : statement.rights)
            if (!Suits(right, object->kind))
                throw Error(4606, "Granted or revoked privilege " + right + " is not compatible with object.");
        for (const std::string &column : statement.columns)
            if (std::ranges::none_of(object->columns, [&](const Column &its) { return SameWord(its.name, column); }))
                throw Error(1911, "Column name '" + column + "' does not exist in the target table or view.");
        guarded = object->Guarded();
    } else if (!statement.object.schema.empty()) {
        if (!HasSchema(executor.CurrentDatabase(), statement.object.schema))
            throw Error(15151, "Cannot find the schema '" + statement.object.schema +
                                   "', because it does not exist or you do not have permission.");
        guarded = statement.object.schema + ".";
    }
    const std::vector<std::string> whole = {""};
    for (const std::string &right : statement.rights)
        for (const std::string &column : statement.columns.empty() ? whole : statement.columns)
            for (const std::string &grantee : statement.grantees)
                Call("sys$permission", {{"@verb", statement.verb},
                                        {"@right", right},
                                        {"@object", guarded},
                                        {"@column", column},
                                        {"@grantee", grantee}});
}

void Definitions::ChangePrincipal(const PrincipalStatement &statement)
{
    const bool isNew = statement.verb == "CREATE";
    if (statement.what == "LOGIN") {
        if (isNew)
            Call("sp_addlogin", {{"@loginame", statement.name},
                                 {"@passwd", statement.password},
                                 {"@defdb", statement.defaultDatabase}});
        else if (!statement.password.empty())
            Call("sp_password",
                 {{"@old", statement.oldPassword}, {"@new", statement.password}, {"@loginame", statement.name}});
        else if (!statement.defaultDatabase.empty())
            Call("sp_defaultdb", {{"@loginame", statement.name}, {"@defdb", statement.defaultDatabase}});
        else if (statement.isDisabled)
            Call("sys$alterlogin", {{"@loginame", statement.name}, {"@disabled", *statement.isDisabled ? "1" : "0"}});
    } else if (statement.what == "USER") {
        if (isNew)
            Call("sp_adduser", {{"@loginame", statement.login.empty() ? statement.name : statement.login},
                                {"@name_in_db", statement.name}});
        else if (!statement.login.empty() || !statement.newName.empty())
            Call("sys$alteruser",
                 {{"@user", statement.name}, {"@login", statement.login}, {"@name", statement.newName}});
        if (!statement.defaultSchema.empty())
            Call("sys$defaultschema", {{"@user", statement.name}, {"@schema", statement.defaultSchema}});
    } else if (isNew) {
        Call("sp_addrole", {{"@rolename", statement.name}});
    } else if (!statement.addMember.empty()) {
        Call("sp_addrolemember", {{"@rolename", statement.name}, {"@membername", statement.addMember}});
    } else if (!statement.dropMember.empty()) {
        Call("sp_droprolemember", {{"@rolename", statement.name}, {"@membername", statement.dropMember}});
    }
}

} // namespace korvelsql
