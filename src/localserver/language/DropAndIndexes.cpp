// DROP of all kinds of objects; CREATE and DROP INDEX.
#include "localserver/language/Definitions.h"
#include "localserver/language/Lexer.h"
#include "localserver/language/Parser.h"
#include "localserver/language/Running.h"
#include "localserver/language/Unit.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Sql.h"

#include <algorithm>

namespace korvelsql
{
void Definitions::DropTable(const TablePtr &table)
{
    const std::string schema = connection.Schema(table->database);
    Sql reference(connection.Handle(),
                  "SELECT 1 FROM " + schema + "\"sys$foreignKeys\" WHERE otherObject = ?1 AND object <> ?1");
    if (reference.With(table->id).Row())
        throw Error(3726, "Could not drop object '" + table->name +
                              "' because it is referenced by a FOREIGN KEY constraint.");
    RemoveFullText(*table);
    korvelsql::Execute(connection.Handle(), "DROP TABLE " + table->location);
    catalog.Drop(*table);
    executor.identities.erase({table->database, table->id});
}

// A view or function WITH SCHEMABINDING holds what it names.
void Definitions::CheckBound(const Object &object)
{
    Sql modules(
        connection.Handle(),
        "SELECT name, text FROM " + connection.Schema(object.database) +
            "\"sys$objects\" WHERE type IN ('V', 'FN', 'IF', 'TF') AND id <> ?1 AND instr(upper(text), 'SCHEMABINDING')");
    modules.With(object.id);
    while (modules.Row()) {
        const std::string text = modules.Text(1);
        const std::vector<Token> tokens = Cut(text, {});
        // It has to name them in two parts.
        bool isBinding = false, isNamed = false;
        for (std::size_t i = 0; i < tokens.size(); ++i) {
            isBinding |= tokens[i].kind == TokenKind::Word && SameWord(tokens[i].word, "SCHEMABINDING");
            isNamed |= i > 1 && tokens[i].kind != TokenKind::Text && SameWord(tokens[i].Word(), object.name) &&
                       tokens[i - 1].word == "." && SameWord(tokens[i - 2].Word(), object.schema);
        }
        if (isBinding && isNamed)
            throw Error(3729, "Cannot DROP " +
                                  std::string(object.kind == ObjectKind::Table  ? "TABLE"
                                              : object.kind == ObjectKind::View ? "VIEW"
                                                                                : "FUNCTION") +
                                  " '" + object.name + "' because it is being referenced by object '" +
                                  modules.Text(0) + "'.");
    }
}

// A named type; false: there is none.
bool Definitions::DropOwnType(const ObjectName &name)
{
    const std::string database = DatabaseOf(name);
    PermitChange(database, "CREATE TYPE");
    Executor::Unit unit(executor, database, true);
    if (!catalog.FindType(database, name.name))
        return false;
    if (const ModulePtr table = catalog.FindTableType(database, name.name)) {
        Sql use(connection.Handle(),
                "SELECT 1 FROM " + connection.Schema(database) + "\"sys$parameters\" WHERE userType = ?1");
        if (use.With(name.name).Row())
            throw Error(
                3732,
                "Cannot drop type '" + name.ToString() +
                    "' because it is being referenced by an object. There may be other objects that reference this type.");
        catalog.Drop(*table);
    }
    catalog.DropType(database, name.name);
    unit.Keep();
    return true;
}

void Definitions::DropSchema(const ObjectName &name)
{
    const std::string database = DatabaseOf(name);
    PermitChange(database, "CREATE SCHEMA");
    Executor::Unit unit(executor, database, true);
    Sql(connection.Handle(), "DELETE FROM " + connection.Schema(database) + "\"sys$schemas\" WHERE name = ?1")
        .With(name.name)
        .Run();
    unit.Keep();
}

static bool Fits(ObjectKind kind, DropStatement::What what)
{
    switch (what) {
    case DropStatement::What::Table:
        return kind == ObjectKind::Table;
    case DropStatement::What::View:
        return kind == ObjectKind::View;
    case DropStatement::What::Procedure:
        return kind == ObjectKind::Procedure;
    case DropStatement::What::Function:
        return kind == ObjectKind::ScalarFunction || kind == ObjectKind::InlineFunction ||
               kind == ObjectKind::TableFunction;
    default:
        return kind == ObjectKind::Trigger;
    }
}

// A table, view, procedure, function or trigger; false: there is none that the user may drop.
bool Definitions::DropObject(const ObjectName &name, DropStatement::What what)
{
    if (name.IsTemporary() && what == DropStatement::What::Table) {
        const TablePtr table = executor.FindTemporary(name.name);
        if (!table)
            return false;
        Executor::Unit unit(executor, "", false);
        executor.DropTemporary(table);
        unit.Keep();
        return true;
    }
    const std::string database = DatabaseOf(name);
    const ObjectPtr object = catalog.Find(database, name.schema, name.name);
    if (!object || !Fits(object->kind, what) ||
        !connection.IsPermitted(database, "", what == DropStatement::What::Table ? "CREATE TABLE" : "CREATE PROCEDURE"))
        return false;
    Executor::Unit unit(executor, database, true);
    if (object->kind != ObjectKind::Procedure && object->kind != ObjectKind::Trigger)
        CheckBound(*object);
    if (object->kind == ObjectKind::Table)
        DropTable(std::static_pointer_cast<const Table>(object));
    else
        catalog.Drop(*object);
    // What was granted or denied on it isn't so on the next one of that name.
    Sql(connection.Handle(), "DELETE FROM " + connection.Schema(database) +
                                 "\"sys$permissions\" WHERE object = ?1 COLLATE NOCASE "
                                 "OR substr(object, 1, length(?1) + 1) = ?1 || '(' COLLATE NOCASE")
        .With(object->Guarded())
        .Run();
    const bool hadRights = sqlite3_changes(connection.Handle()) > 0;
    unit.Keep();
    if (hadRights)
        connection.GetServer().SecurityChanged();
    return true;
}

void Definitions::Drop(const DropStatement &statement)
{
    for (const ObjectName &name : statement.names)
        switch (statement.what) {
        case DropStatement::What::User:
            Call("sp_dropuser", {{"", name.name}});
            break;
        case DropStatement::What::Login:
            Call("sp_droplogin", {{"", name.name}});
            break;
        case DropStatement::What::Role:
            Call("sp_droprole", {{"", name.name}});
            break;
        case DropStatement::What::Schema:
            DropSchema(name);
            break;
        case DropStatement::What::Type:
            if (!DropOwnType(name) && !statement.ifExists)
                throw Error(218, "Could not find the type '" + name.name +
                                     "'. Either it does not exist or you do not have the necessary permission.");
            break;
        default:
            if (!DropObject(name, statement.what) && !statement.ifExists)
                RefuseDrop(name, statement.what);
        }
}

void Definitions::RefuseDrop(const ObjectName &name, DropStatement::What what)
{
    static constexpr std::string_view words[] = {"table", "view", "procedure", "function", "trigger"};
    const std::string wanted(words[static_cast<int>(what)]);
    const ObjectPtr other = name.IsTemporary() ? nullptr : catalog.Find(DatabaseOf(name), name.schema, name.name);
    if (other) {
        static constexpr std::string_view kinds[] = {"table",    "view",     "procedure", "function",
                                                     "function", "function", "trigger",   "type"};
        const std::string kind(kinds[static_cast<int>(other->kind)]);
        if (kind != wanted)
            throw Error(3705, "Cannot use DROP " + UpperCase(wanted) + " with '" + name.ToString() + "' because '" +
                                  name.ToString() + "' is a " + kind + ". Use DROP " + UpperCase(kind) + ".");
    }
    throw Error(3701,
                "Cannot drop the " + wanted + " '" + name.ToString() +
                    "', because it does not exist or you do not have permission.",
                11, 5);
}

// ---------------------------------------------------------------- indexes

// The columns of INCLUDE mean nothing here, but they must be there.
static void CheckIncluded(const Table &table, const CreateIndexStatement &statement)
{
    if (statement.clustered && !statement.included.empty())
        throw LocatedError(statement.line, 10601, "Cannot specify included columns for a clustered index.", 16);
    for (const std::string &name : statement.included) {
        const Column *column = table.Find(name);
        if (!column)
            throw LocatedError(statement.line, 1911,
                               "Column name '" + name + "' does not exist in the target table or view.", 16);
        if (column->type.IsLong())
            throw LocatedError(statement.line, 1999,
                               "Column '" + name + "' in table '" + table.name +
                                   "' is of a type that is invalid for use as included column in an index.",
                               16);
        if (std::ranges::any_of(statement.columns, [&](const IndexColumn &key) { return SameWord(key.name, name); }))
            throw LocatedError(
                statement.line, 1909,
                "Cannot use duplicate column names in index. Column name '" + name + "' listed more than once.", 16);
    }
}

void Definitions::CreateIndex(const CreateIndexStatement &statement)
{
    const std::shared_ptr<Table> table = Changeable(statement.table, 1088,
                                                    "Cannot find the object \"" + statement.table.ToString() +
                                                        "\" because it does not exist or you do not have permissions.");
    Executor::Unit unit(executor, table->temporary ? "" : table->database, true);
    const auto old = std::find_if(table->indexes.begin(), table->indexes.end(),
                                  [&](const Index &index) { return SameWord(index.name, statement.name); });
    if (old != table->indexes.end()) {
        if (!statement.dropExisting)
            throw Error(1913, "The operation failed because an index or statistics with name '" + statement.name +
                                  "' already exists on table '" + table->name + "'.");
        DropStoredIndex(*table, *old);
        table->indexes.erase(old);
    }
    const Index &index = AddIndex(*table, statement.name, Index::Kind::Index, statement.unique, statement.clustered,
                                  statement.columns, statement.line);
    CheckIncluded(*table, statement);
    if (statement.filter)
        table->indexes.back().filter = statement.filterText;
    if (const std::string wrong = WrongSettings(executor.options.dialect, connection.GetSettings());
        !wrong.empty() && NeedsSettings(*table))
        RefuseSettings("CREATE INDEX", wrong);
    CreateStoredIndex(*table, index);
    if (table->temporary)
        executor.ReplaceTemporary(table);
    else
        catalog.Save(*table);
    unit.Keep();
}

void Definitions::DropIndex(const DropIndexStatement &statement)
{
    for (const DropIndexStatement::Item &item : statement.items) {
        const std::string missing = "Cannot drop the index '" + item.table.name + "." + item.index +
                                    "', because it does not exist or you do not have permission.";
        const std::shared_ptr<Table> table = Changeable(item.table, 3701, missing);
        const auto index = std::find_if(table->indexes.begin(), table->indexes.end(),
                                        [&](const Index &candidate) { return SameWord(candidate.name, item.index); });
        if (index == table->indexes.end()) {
            if (statement.ifExists)
                continue;
            throw Error(3701, missing, 11, 7);
        }
        if (index->kind != Index::Kind::Index)
            throw Error(3723,
                        "An explicit DROP INDEX is not allowed on index '" + table->name + "." + index->name +
                            "'. It is being used for " +
                            (index->kind == Index::Kind::PrimaryKey ? "PRIMARY" : "UNIQUE") +
                            " KEY constraint enforcement.",
                        16, 4);
        Executor::Unit unit(executor, table->temporary ? "" : table->database, true);
        DropStoredIndex(*table, *index);
        table->indexes.erase(index);
        if (table->temporary)
            executor.ReplaceTemporary(table);
        else
            catalog.Save(*table);
        unit.Keep();
    }
}

} // namespace korvelsql
