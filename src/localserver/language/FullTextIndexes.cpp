// Full-text indexes: an FTS5 table beside the table, which triggers keep up to date within the same transaction. It
// holds no copy of the texts.
#include "localserver/language/Definitions.h"

#include "localserver/language/Lexer.h"
#include "localserver/language/Unit.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Sql.h"
#include "localserver/values/FullText.h"

#include <algorithm>

namespace korvelsql
{
namespace
{
std::string SchemaOf(const Table &table)
{
    return table.location.substr(0, table.location.find('.') + 1);
}

// The text to be searched, from the columns behind "new.", "old." or a table.
std::string Searched(const Table &table, std::size_t i, const std::string &prefix)
{
    const std::string column = prefix + Quoted(table.Find(table.fullText[i])->stored);
    const Column *kind = table.Find(table.fullTextTypes[i]);
    return kind ? "k_document(" + column + ", " + prefix + Quoted(kind->stored) + ")" : column;
}

} // namespace

void Definitions::CreateFullText(const FullTextStatement &statement)
{
    using Action = FullTextStatement::Action;
    if (executor.transactions > 0)
        throw Error(574, "A statement for full-text search cannot be used inside a user transaction.", 16, 0);
    if (!statement.table.IsGiven()) {
        ChangeCatalogue(statement);
        return;
    }
    const std::shared_ptr<Table> table =
        Changeable(statement.table, 7601, "Cannot find the object \"" + statement.table.ToString() + "\".");
    const bool isNew = statement.kind == StatementKind::CreateFullText && statement.action == Action::Index;
    if (isNew && !table->fullTextKey.empty())
        throw Error(7652, "A full-text index for table '" + table->name + "' has already been created.");
    if (!isNew && table->fullTextKey.empty())
        throw Error(7606, "Could not find full-text index for table '" + table->name + "'.");

    Executor::Unit unit(executor, table->database, true);
    RemoveFullText(*table);
    if (isNew) {
        const auto index = std::find_if(table->indexes.begin(), table->indexes.end(),
                                        [&](const Index &key) { return SameWord(key.name, statement.keyIndex); });
        if (index == table->indexes.end() || !index->unique || index->columns.size() != 1)
            throw Error(
                7653,
                "'" + statement.keyIndex +
                    "' is not a valid index to enforce a full-text search key. A full-text search key must be a unique, non-nullable, single-column index which is not offline, is not defined on a non-deterministic or imprecise nonpersisted computed column, does not have a filter, and has maximum size of 900 bytes.");
        table->fullTextKey = index->columns[0].name;
    }
    if (isNew || statement.action == Action::SetStoplist)
        table->fullTextStoplist = statement.stoplist;
    for (const FullTextColumn &given : statement.columns) {
        const auto place = std::find_if(table->fullText.begin(), table->fullText.end(),
                                        [&](const std::string &name) { return SameWord(name, given.name); });
        const auto position = place - table->fullText.begin();
        if (statement.action == Action::DropColumns) {
            if (place == table->fullText.end())
                throw Error(7678, "Column '" + given.name + "' is not full-text enabled.");
            table->fullText.erase(place);
            table->fullTextTypes.erase(table->fullTextTypes.begin() + position);
            continue;
        }
        const Column *column = table->Find(given.name);
        if (!column || (!given.typeColumn.empty() && !table->Find(given.typeColumn)))
            throw Error(1911, "Column name '" + (column ? given.typeColumn : given.name) +
                                  "' does not exist in the target table or view.");
        if (place != table->fullText.end())
            throw Error(7679, "Column '" + given.name + "' is already full-text enabled.");
        const bool isBinary = column->type.IsBinary();
        if (!column->type.IsText() && !isBinary)
            throw Error(
                7670,
                "Column '" + given.name +
                    "' cannot be used for full-text search because it is not a character-based, XML, image or varbinary(max) type column.");
        if (isBinary && given.typeColumn.empty())
            throw Error(7655, "TYPE COLUMN option must be specified with column of image or varbinary(max) type.");
        table->fullText.push_back(column->name);
        table->fullTextTypes.push_back(isBinary ? table->Find(given.typeColumn)->name : "");
    }
    if (statement.kind == StatementKind::DropFullText) {
        table->fullText.clear();
        table->fullTextTypes.clear();
        table->fullTextKey.clear();
    }
    BuildFullText(*table);
    catalog.Save(*table);
    unit.Keep();
}

// A catalogue is a name here and nothing else: each index has its own place.
void Definitions::ChangeCatalogue(const FullTextStatement &statement)
{
    const std::string &database = executor.CurrentDatabase();
    const std::string entries = connection.Schema(database) + "\"sys$fullText\"";
    Executor::Unit unit(executor, database, true);
    const bool isThere = Sql(connection.Handle(), "SELECT 1 FROM " + entries + " WHERE object = 0 AND name = ?1")
                             .With(statement.catalogue)
                             .Row();
    if (statement.kind == StatementKind::DropFullText) {
        if (!isThere)
            throw Error(7641, "The full-text catalog '" + statement.catalogue + "' does not exist in database '" +
                                  database + "' or user does not have permission to perform this action.");
        Sql(connection.Handle(), "DELETE FROM " + entries + " WHERE object = 0 AND name = ?1")
            .With(statement.catalogue)
            .Run();
    } else {
        if (isThere)
            throw Error(7640, "The full-text catalog '" + statement.catalogue + "' already exists in database '" +
                                  database + "'.");
        Sql(connection.Handle(), "INSERT INTO " + entries + " SELECT 0, ifnull(max(position), 0) + 1, ?1 FROM " +
                                     entries + " WHERE object = 0")
            .With(statement.catalogue)
            .Run();
    }
    unit.Keep();
}

void Definitions::BuildFullText(const Table &table)
{
    if (table.fullText.empty())
        return;
    const std::string schema = SchemaOf(table), index = table.stored + ".fulltext", target = Quoted(index);
    std::string columns, fresh, old, documents;
    for (std::size_t i = 0; i < table.fullText.size(); ++i) {
        const std::string column = Quoted(table.Find(table.fullText[i])->stored);
        columns += (i ? ", " : "") + column;
        fresh += ", " + Searched(table, i, "new.");
        old += ", " + Searched(table, i, "old.");
        documents += ", " + Searched(table, i, "") + " AS " + column;
    }
    const auto run = [&](const std::string &sql) { korvelsql::Execute(connection.Handle(), sql); };
    run("CREATE VIEW " + schema + Quoted(index + ".documents") + " AS SELECT rowid AS \"row\"" + documents + " FROM " +
        Quoted(table.stored));
    run("CREATE VIRTUAL TABLE " + schema + target + " USING fts5(" + columns + ", content=" +
        Quoted(index + ".documents") + ", content_rowid='row', " + std::string(FullTextTokenizer()) + ")");
    run("CREATE VIRTUAL TABLE " + schema + Quoted(index + ".words") + " USING fts5vocab(" + target + ", 'row')");
    const std::string add = "INSERT INTO " + target + "(rowid, " + columns + ") VALUES (new.rowid" + fresh + ");";
    const std::string remove =
        "INSERT INTO " + target + "(" + target + ", rowid, " + columns + ") VALUES ('delete', old.rowid" + old + ");";
    const auto trigger = [&](const std::string &part, const std::string &when, const std::string &body) {
        run("CREATE TRIGGER " + schema + Quoted(index + "." + part) + " AFTER " + when + " ON " + Quoted(table.stored) +
            " BEGIN " + body + " END");
    };
    trigger("insert", "INSERT", add);
    trigger("delete", "DELETE", remove);
    std::string watched = columns;
    for (const std::string &type : table.fullTextTypes)
        if (const Column *column = table.Find(type))
            watched += ", " + Quoted(column->stored);
    trigger("update", "UPDATE OF " + watched, remove + " " + add);
    run("INSERT INTO " + schema + target + "(" + target + ") VALUES ('rebuild')");
}

void Definitions::RemoveFullText(const Table &table)
{
    if (table.fullText.empty())
        return;
    const std::string schema = SchemaOf(table), index = table.stored + ".fulltext";
    const auto drop = [&](const std::string &what, const std::string &part) {
        korvelsql::Execute(connection.Handle(), "DROP " + what + " IF EXISTS " + schema + Quoted(index + part));
    };
    for (const char *part : {".insert", ".update", ".delete"})
        drop("TRIGGER", part);
    drop("TABLE", ".words");
    drop("TABLE", "");
    drop("VIEW", ".documents");
}

} // namespace korvelsql
