#include "localserver/language/Definitions.h"

#include "localserver/language/Parser.h"
#include "localserver/language/Running.h"
#include "localserver/language/Unit.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Sql.h"
#include "localserver/server/System.h"

#include <algorithm>

namespace korvelsql
{

namespace
{

ExprPtr Parse(const std::string &text)
{
    const std::vector<Token> tokens = Cut(text, {});
    return Parser(text, tokens).ParseLoneExpression();
}

std::string InBrackets(std::string text)
{
    // SQL Server keeps a default as "('X')" and a number as "((1))".
    if (!text.empty() && text.front() == '(' && text.back() == ')') {
        int open = 0;
        for (std::size_t i = 0; i < text.size(); ++i) {
            open += (text[i] == '(') - (text[i] == ')');
            if (open == 0 && i + 1 < text.size())
                return "(" + text + ")";
        }
        return text;
    }
    const bool isNumber = !text.empty() && text.find_first_not_of("0123456789.") == text.npos;
    return isNumber ? "((" + text + "))" : "(" + text + ")";
}

} // namespace

std::string Definitions::DatabaseOf(const ObjectName &name) const
{
    return name.database.empty() ? executor.CurrentDatabase() : name.database;
}

void Definitions::PermitChange(const std::string &database, std::string_view what)
{
    if (executor.frame->code->module || connection.IsPermitted(database, "", what))
        return;
    throw Error(262, std::string(what) + " permission denied in database '" + database + "'.", 14);
}

void Definitions::Run(const Statement &statement)
{
    if (executor.frame->isFunction)
        throw Error(443, "Invalid use of a side-effecting operator within a function.");
    switch (statement.kind) {
    case StatementKind::CreateTable:
        return CreateTable(static_cast<const CreateTableStatement &>(statement));
    case StatementKind::AlterTable:
        return AlterTable(static_cast<const AlterTableStatement &>(statement));
    case StatementKind::DropObject:
        return Drop(static_cast<const DropStatement &>(statement));
    case StatementKind::CreateIndex:
        return CreateIndex(static_cast<const CreateIndexStatement &>(statement));
    case StatementKind::DropIndex:
        return DropIndex(static_cast<const DropIndexStatement &>(statement));
    case StatementKind::CreateModule:
        return CreateModule(static_cast<const ModuleStatement &>(statement));
    case StatementKind::CreateType:
        return CreateType(static_cast<const CreateTypeStatement &>(statement));
    case StatementKind::CreateDatabase:
    case StatementKind::DropDatabase:
    case StatementKind::CreateSchema:
        return CreateDatabase(static_cast<const DatabaseStatement &>(statement));
    case StatementKind::CreateFullText:
    case StatementKind::DropFullText:
        return CreateFullText(static_cast<const FullTextStatement &>(statement));
    case StatementKind::Trigger:
        return SwitchTriggers(static_cast<const TriggerStatement &>(statement));
    case StatementKind::Permission:
        return ChangePermission(static_cast<const PermissionStatement &>(statement));
    case StatementKind::Principal:
        return ChangePrincipal(static_cast<const PrincipalStatement &>(statement));
    default:
        throw Error(40510, "This statement is not supported by the local server.");
    }
}

// ---------------------------------------------------------------- names

void Definitions::CheckName(const std::string &database, const std::string &schema, const std::string &name)
{
    if (Sql(connection.Handle(),
            "SELECT 1 FROM " + connection.Schema(database) + "\"sys$objects\" WHERE name = ?1 AND owner = ?2")
            .With(name, schema)
            .Row())
        throw Error(2714, "There is already an object named '" + name + "' in the database.", 16, 6);
}

std::string Definitions::NewName(const Table &table, std::string_view kind, std::string_view column)
{
    // PK__Customer__6B24EA82, DF__Customer__Terms__267ABA7A
    static std::uint32_t seed = 0x1a2b3c4d;
    seed = seed * 1664525u + 1013904223u + static_cast<std::uint32_t>(table.id);
    char number[9];
    std::snprintf(number, sizeof number, "%08X", seed);
    std::string name = std::string(kind) + "__" + table.name.substr(0, 9) + "__";
    if (!column.empty())
        name += std::string(column.substr(0, 5)) + "__";
    return name + number;
}

// ---------------------------------------------------------------- parts of tables

Column Definitions::MakeColumn(const Table &table, const ColumnDef &definition)
{
    Column column;
    column.name = definition.name;
    column.stored = definition.name;
    for (int number = 1; std::any_of(table.layout.begin(), table.layout.end(),
                                     [&](const StoredColumn &stored) { return SameWord(stored.name, column.stored); });
         ++number)
        column.stored = definition.name + "~" + std::to_string(number);
    column.padded = executor.options.dialect.ansiPadding;
    int id = 0;
    for (const Column &other : table.columns)
        id = std::max(id, other.id);
    column.id = id + 1;
    Binder binder(executor, executor.options.dialect);
    if (definition.computed) {
        column.computed = definition.computedText;
        column.type = binder.ColumnExpression(table, *definition.computed).type;
        return column;
    }
    bool nullable = true;
    column.type = binder.FindType(definition.type, TypePlace::Declaration, &nullable, &column.userType);
    column.nullable =
        definition.nullable.value_or(nullable && !definition.identity && column.type.id != TypeId::Timestamp);
    for (const ConstraintDef &constraint : definition.constraints)
        if (constraint.kind == ConstraintDef::Kind::PrimaryKey) {
            if (definition.nullable.value_or(false))
                throw LocatedError(
                    definition.line, 8111,
                    "Cannot define PRIMARY KEY constraint on nullable column in table '" + table.name + "'.", 16);
            column.nullable = false;
        }
    column.identity = definition.identity;
    column.seed = definition.seed;
    column.increment = definition.increment;
    column.rowGuid = definition.rowGuid;
    if (column.identity) {
        const bool isWhole = column.type.IsInteger() || (column.type.IsDecimal() && column.type.scale == 0);
        if (!isWhole || column.type.id == TypeId::Bit)
            throw LocatedError(definition.line, 2749,
                               "Identity column '" + column.name +
                                   "' must be of data type int, bigint, smallint, tinyint, or decimal or numeric with "
                                   "a scale of 0, and constrained to be nonnullable.",
                               16, 2);
        if (column.nullable && definition.nullable)
            throw LocatedError(definition.line, 8147,
                               "Could not create IDENTITY attribute on nullable column '" + column.name + "', table '" +
                                   table.name + "'.",
                               16);
        column.nullable = false;
        if (table.Identity())
            throw LocatedError(definition.line, 2744,
                               "Multiple identity columns specified for table '" + table.name +
                                   "'. Only one identity column per table is allowed.",
                               16, 2);
    }
    return column;
}

Index &Definitions::AddIndex(Table &table, std::string name, Index::Kind kind, bool unique, bool clustered,
                             const std::vector<IndexColumn> &columns, int line)
{
    Index index;
    index.name = std::move(name);
    index.kind = kind;
    index.unique = unique;
    index.clustered = clustered && std::none_of(table.indexes.begin(), table.indexes.end(),
                                                [](const Index &other) { return other.clustered; });
    if (clustered && !index.clustered && kind == Index::Kind::Index)
        throw LocatedError(line, 1902,
                           "Cannot create more than one clustered index on table '" + table.name +
                               "'. Drop the existing clustered index before creating another.",
                           16, 3);
    index.id = index.clustered ? 1 : 2;
    for (const Index &other : table.indexes)
        if (!index.clustered)
            index.id = std::max(index.id, other.id + 1);
    for (const IndexColumn &column : columns) {
        const Column *stored = table.Find(column.name);
        if (!stored)
            throw LocatedError(line, 1911,
                               "Column name '" + column.name + "' does not exist in the target table or view.", 16);
        if (stored->type.IsLong())
            throw LocatedError(line, 1919,
                               "Column '" + column.name + "' in table '" + table.name +
                                   "' is of a type that is invalid for use as a key column in an index.",
                               16);
        if (stored->IsComputed())
            throw LocatedError(line, 40510, "An index on a computed column is not supported by the local server.", 16);
        if (kind == Index::Kind::PrimaryKey && stored->nullable)
            throw LocatedError(line, 8111,
                               "Cannot define PRIMARY KEY constraint on nullable column in table '" + table.name + "'.",
                               16);
        if (std::any_of(index.columns.begin(), index.columns.end(),
                        [&](const IndexColumn &other) { return SameWord(other.name, column.name); }))
            throw LocatedError(line, 1909,
                               "Cannot use duplicate column names in index. Column name '" + column.name +
                                   "' listed more than once.",
                               16);
        index.columns.push_back({stored->name, column.descending});
    }
    table.indexes.push_back(std::move(index));
    return table.indexes.back();
}

ForeignKey Definitions::MakeForeignKey(const Table &table, const ConstraintDef &definition, const std::string &column)
{
    ForeignKey key;
    key.id = catalog.NewId(table.database);
    key.name = definition.name;
    key.onDelete = definition.foreign.onDelete;
    key.onUpdate = definition.foreign.onUpdate;
    if (definition.columns.empty() && !column.empty())
        key.columns.push_back(column);
    for (const IndexColumn &part : definition.columns) {
        const Column *stored = table.Find(part.name);
        if (!stored)
            throw LocatedError(definition.line, 1769,
                               "Foreign key references invalid column '" + part.name + "' in referencing table '" +
                                   table.name + "'.",
                               16);
        key.columns.push_back(stored->name);
    }
    const ObjectName &name = definition.foreign.table;
    const bool isSelf = SameWord(name.name, table.name) && (name.schema.empty() || SameWord(name.schema, table.schema));
    const TablePtr known =
        isSelf ? nullptr : std::dynamic_pointer_cast<const Table>(catalog.Find(table.database, name.schema, name.name));
    const Table *other = isSelf ? &table : known.get();
    if (!other)
        throw LocatedError(definition.line, 1767,
                           "Foreign key '" + key.name + "' references invalid table '" + name.ToString() + "'.", 16);
    key.otherTable = other->id;
    key.otherName = other->stored;
    key.otherColumns = definition.foreign.columns;
    const Index *target = nullptr;
    for (const Index &index : other->indexes) {
        if (!index.unique)
            continue;
        if (key.otherColumns.empty() && index.kind == Index::Kind::PrimaryKey) {
            for (const IndexColumn &part : index.columns)
                key.otherColumns.push_back(part.name);
            target = &index;
        } else if (!key.otherColumns.empty() && index.columns.size() == key.otherColumns.size() &&
                   std::all_of(index.columns.begin(), index.columns.end(), [&](const IndexColumn &part) {
                       return std::any_of(key.otherColumns.begin(), key.otherColumns.end(),
                                          [&](const std::string &wanted) { return SameWord(wanted, part.name); });
                   })) {
            target = &index;
        }
    }
    if (key.otherColumns.empty())
        throw LocatedError(definition.line, 1773,
                           "Foreign key '" + key.name + "' has implicit reference to object '" + other->name +
                               "' which does not have a primary key defined on it.",
                           16);
    for (std::string &part : key.otherColumns) {
        const Column *stored = other->Find(part);
        if (!stored)
            throw LocatedError(definition.line, 1770,
                               "Foreign key '" + key.name + "' references invalid column '" + part +
                                   "' in referenced table '" + other->name + "'.",
                               16);
        part = stored->name;
    }
    if (!target)
        throw LocatedError(definition.line, 1776,
                           "There are no primary or candidate keys in the referenced table '" + other->name +
                               "' that match the referencing column list in the foreign key '" + key.name + "'.",
                           16);
    if (key.columns.size() != key.otherColumns.size())
        throw LocatedError(
            definition.line, 8139,
            "Number of referencing columns in foreign key differs from number of referenced columns, table '" +
                table.name + "'.",
            16);
    for (std::size_t i = 0; i < key.columns.size(); ++i) {
        const Type &mine = table.Find(key.columns[i])->type, &theirs = other->Find(key.otherColumns[i])->type;
        if (mine.id != theirs.id || mine.scale != theirs.scale || mine.StoredAs() != theirs.StoredAs())
            throw LocatedError(definition.line, 1778,
                               "Column '" + other->name + "." + key.otherColumns[i] +
                                   "' is not the same data type as referencing column '" + table.name + "." +
                                   key.columns[i] + "' in foreign key '" + key.name + "'.",
                               16);
    }
    return key;
}

void Definitions::AddConstraint(Table &table, const ConstraintDef &definition, const std::string &column)
{
    using Kind = ConstraintDef::Kind;
    if (!definition.name.empty() && !table.temporary)
        CheckName(table.database, table.schema, definition.name);
    const auto newId = [&] { return table.temporary ? --executor.lastTemporaryId : catalog.NewId(table.database); };
    switch (definition.kind) {
    case Kind::PrimaryKey:
    case Kind::Unique: {
        const bool isPrimary = definition.kind == Kind::PrimaryKey;
        if (isPrimary && std::any_of(table.indexes.begin(), table.indexes.end(),
                                     [](const Index &index) { return index.kind == Index::Kind::PrimaryKey; }))
            throw LocatedError(definition.line, 1779,
                               "Table '" + table.name + "' already has a primary key defined on it.", 16);
        std::vector<IndexColumn> columns = definition.columns;
        if (columns.empty())
            columns.push_back({column});
        Index &index =
            AddIndex(table, definition.name.empty() ? NewName(table, isPrimary ? "PK" : "UQ") : definition.name,
                     isPrimary ? Index::Kind::PrimaryKey : Index::Kind::Unique, true,
                     definition.clustered.value_or(isPrimary), columns, definition.line);
        index.constraintId = newId();
        break;
    }
    case Kind::Check: {
        korvelsql::Check check{newId(), definition.name.empty() ? NewName(table, "CK", column) : definition.name,
                               definition.text, false};
        table.checks.push_back(std::move(check));
        break;
    }
    case Kind::ForeignKey: {
        if (table.temporary)
            break; // skipped there by SQL Server as well
        ForeignKey key = MakeForeignKey(table, definition, column);
        if (key.name.empty())
            key.name = NewName(table, "FK", key.columns[0]);
        table.foreignKeys.push_back(std::move(key));
        break;
    }
    case Kind::Default: {
        const std::string &name = definition.forColumn.empty() ? column : definition.forColumn;
        auto target = std::find_if(table.columns.begin(), table.columns.end(),
                                   [&](const Column &candidate) { return SameWord(candidate.name, name); });
        if (target == table.columns.end())
            throw LocatedError(definition.line, 1752,
                               "Column '" + name + "' in table '" + table.name +
                                   "' is invalid for creating a default constraint.",
                               16);
        if (target->defaultId)
            throw LocatedError(definition.line, 1781, "Column already has a DEFAULT bound to it.", 16);
        if (target->identity)
            throw LocatedError(definition.line, 1754,
                               "Defaults cannot be created on columns with an IDENTITY attribute. Table '" +
                                   table.name + "', column '" + name + "'.",
                               16);
        target->defaultId = newId();
        target->defaultName = definition.name.empty() ? NewName(table, "DF", name) : definition.name;
        target->defaultText = InBrackets(definition.text);
        // It must be readable and fit the column.
        Binder binder(executor, executor.options.dialect);
        binder.Values({definition.expr.get()}, {target->type});
        break;
    }
    }
}

// ---------------------------------------------------------------- SQLite's tables

std::string Definitions::TableText(const Table &table)
{
    static constexpr std::string_view types[] = {"INTEGER", "REAL", "TEXT COLLATE KORVEL", "BLOB", "BLOB"};
    const std::size_t point = table.location.find('.');
    std::string text = "CREATE TABLE " + table.location.substr(point + 1) + " (";
    bool first = true;
    for (const StoredColumn &stored : table.layout) {
        text += (first ? "" : ", ") + Quoted(stored.name) + " " + std::string(types[static_cast<int>(stored.storage)]);
        first = false;
        const auto column = std::find_if(table.columns.begin(), table.columns.end(),
                                         [&](const Column &candidate) { return candidate.id == stored.column; });
        if (stored.column && column != table.columns.end() && !column->nullable)
            text += " NOT NULL";
    }
    if (first) // only computed columns
        text += "\"~0\" INTEGER";
    Dialect dialect = executor.options.dialect;
    dialect.ansiNulls = true;
    for (const korvelsql::Check &check : table.checks) {
        if (check.disabled)
            continue;
        Binder binder(executor, dialect);
        text += ", CONSTRAINT " + Quoted(check.name) + " CHECK " + "(" +
                binder.TableExpression(table, *Parse(check.text), true) + ")";
    }
    for (const ForeignKey &key : table.foreignKeys) {
        if (key.disabled)
            continue;
        static constexpr std::string_view actions[] = {"NO ACTION", "CASCADE", "SET NULL", "SET DEFAULT"};
        std::string columns, others;
        const TablePtr known =
            key.otherTable == table.id
                ? nullptr
                : std::dynamic_pointer_cast<const Table>(catalog.Find(table.database, key.otherTable));
        const Table &other = known ? *known : table;
        for (std::size_t i = 0; i < key.columns.size(); ++i) {
            columns += (i ? ", " : "") + Quoted(table.Find(key.columns[i])->stored);
            others += (i ? ", " : "") + Quoted(other.Find(key.otherColumns[i])->stored);
        }
        text += ", CONSTRAINT " + Quoted(key.name) + " FOREIGN KEY (" + columns + ") REFERENCES " +
                Quoted(other.stored) + " (" + others + ")";
        if (key.onDelete != ForeignKeyDef::Action::None)
            text += " ON DELETE " + std::string(actions[static_cast<int>(key.onDelete)]);
        if (key.onUpdate != ForeignKeyDef::Action::None)
            text += " ON UPDATE " + std::string(actions[static_cast<int>(key.onUpdate)]);
    }
    return text + ") STRICT";
}

void Definitions::CreateStored(const Table &table)
{
    const std::string schema = table.location.substr(0, table.location.find('.') + 1);
    std::string text = TableText(table);
    text.insert(std::string_view("CREATE TABLE ").size(), schema);
    if (sqlite3_exec(connection.Handle(), text.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
        throw executor.ErrorOf(sqlite3_extended_errcode(connection.Handle()), nullptr);
    for (const Index &index : table.indexes)
        CreateStoredIndex(table, index);
}

void Definitions::CreateStoredIndex(const Table &table, const Index &index)
{
    const std::string schema = table.location.substr(0, table.location.find('.') + 1);
    const std::string name = table.stored + "." + index.name;
    std::string columns, nullable, anyNull;
    for (const IndexColumn &part : index.columns) {
        const Column &column = *table.Find(part.name);
        const std::string stored = Quoted(column.stored);
        columns += (columns.empty() ? "" : ", ") + stored + (part.descending ? " DESC" : "");
        // No value of another kind than the column's can be one of its values.
        const bool isBlob = column.type.StoredAs() == Storage::Blob || column.type.StoredAs() == Storage::Wide;
        nullable += (nullable.empty() ? "" : ", ") + (column.nullable
                                                          ? "ifnull(" + stored + ", " + (isBlob ? "''" : "x''") + ")" +
                                                                (column.type.IsText() ? " COLLATE KORVEL" : "")
                                                          : stored);
        if (column.nullable)
            anyNull += (anyNull.empty() ? "" : " OR ") + stored + " IS NULL";
    }
    const auto run = [&](const std::string &text) {
        if (sqlite3_exec(connection.Handle(), text.c_str(), nullptr, nullptr, nullptr) == SQLITE_OK)
            return;
        if (sqlite3_extended_errcode(connection.Handle()) == SQLITE_CONSTRAINT_UNIQUE)
            throw Error(
                1505,
                "The CREATE UNIQUE INDEX statement terminated because a duplicate key was found for the object name '" +
                    table.schema + "." + table.name + "' and the index name '" + index.name + "'.");
        throw executor.ErrorOf(sqlite3_extended_errcode(connection.Handle()), nullptr);
    };
    run(std::string("CREATE ") + (index.unique ? "UNIQUE " : "") + "INDEX " + schema + Quoted(name) + " ON " +
        Quoted(table.stored) + " (" + columns + ")");
    if (index.unique && !anyNull.empty()) // NULLs are equal here: one of each
        run("CREATE UNIQUE INDEX " + schema + Quoted(name + ":null") + " ON " + Quoted(table.stored) + " (" + nullable +
            ") WHERE " + anyNull);
}

void Definitions::DropStoredIndex(const Table &table, const Index &index)
{
    const std::string schema = table.location.substr(0, table.location.find('.') + 1);
    const std::string name = table.stored + "." + index.name;
    korvelsql::Execute(connection.Handle(), "DROP INDEX IF EXISTS " + schema + Quoted(name) +
                                                "; DROP INDEX IF EXISTS " + schema + Quoted(name + ":null"));
}

// SQLite lets a table's text be changed as long as the rows still fit it.
void Definitions::RewriteStored(const Table &table)
{
    sqlite3 *handle = connection.Handle();
    const std::string schema = table.location.substr(0, table.location.find('.') + 1);
    const std::string text = TableText(table);
    Sql version(handle, "PRAGMA " + schema + "schema_version");
    version.Row();
    const std::int64_t next = version.Int(0) + 1;
    version.Reset();
    korvelsql::Execute(handle, "PRAGMA writable_schema = ON");
    try {
        Sql(handle, "UPDATE " + schema + (schema == "temp." ? "sqlite_temp_schema" : "sqlite_schema") +
                        " SET sql = ?1 WHERE type = 'table' AND name = ?2")
            .With(text, table.stored)
            .Run();
        korvelsql::Execute(handle, "PRAGMA " + schema + "schema_version = " + std::to_string(next));
    } catch (...) {
        korvelsql::Execute(handle, "PRAGMA writable_schema = RESET");
        throw;
    }
    korvelsql::Execute(handle, "PRAGMA writable_schema = RESET");
}

// ---------------------------------------------------------------- CREATE TABLE

TablePtr Definitions::MakeTemporary(const std::string &name, const TableDef &definition, const std::string &location,
                                    bool variable)
{
    auto table = std::make_shared<Table>();
    table->temporary = true;
    table->variable = variable;
    table->id = --executor.lastTemporaryId;
    table->name = name;
    table->database = "tempdb";
    table->location = location;
    table->stored = location.substr(6, location.size() - 7);
    for (const ColumnDef &column : definition.columns) {
        if (table->Find(column.name))
            throw LocatedError(column.line, 2705,
                               "Column names in each table must be unique. Column name '" + column.name +
                                   "' in table '" + name + "' is specified more than once.",
                               16, 3);
        if (!column.computed) {
            table->columns.push_back(MakeColumn(*table, column));
            table->layout.push_back(
                {table->columns.back().stored, table->columns.back().type.StoredAs(), table->columns.back().id});
        }
    }
    // Computed columns may name those after them.
    std::vector<Column> ordered;
    for (const ColumnDef &column : definition.columns)
        ordered.push_back(column.computed ? MakeColumn(*table, column) : *table->Find(column.name));
    table->columns = std::move(ordered);
    int id = 0;
    for (Column &column : table->columns) {
        for (StoredColumn &stored : table->layout)
            if (!column.IsComputed() && stored.name == column.stored)
                stored.column = id + 1;
        column.id = ++id;
    }
    for (const ConstraintDef &constraint : definition.constraints)
        if (constraint.kind == ConstraintDef::Kind::PrimaryKey)
            for (const IndexColumn &part : constraint.columns)
                for (Column &column : table->columns)
                    if (SameWord(column.name, part.name))
                        column.nullable = false;
    for (const ColumnDef &column : definition.columns)
        for (const ConstraintDef &constraint : column.constraints)
            AddConstraint(*table, constraint, column.name);
    for (const ConstraintDef &constraint : definition.constraints)
        AddConstraint(*table, constraint, "");
    CreateStored(*table);
    return table;
}

void Definitions::CreateTable(const CreateTableStatement &statement)
{
    const ObjectName &name = statement.table;
    if (name.IsTemporary()) {
        Executor::Unit unit(executor, "", true);
        executor.CreateTemporary(name.name, statement.definition, false);
        unit.Keep();
        return;
    }
    auto table = std::make_shared<Table>();
    table->database = DatabaseOf(name);
    PermitChange(table->database, "CREATE TABLE");
    Executor::Unit unit(executor, table->database, true);
    catalog.Find(table->database, "", name.name); // the catalogue has to be there
    table->schema = name.schema.empty() ? "dbo" : name.schema;
    table->name = name.name;
    CheckName(table->database, table->schema, table->name);
    table->id = catalog.NewId(table->database);
    table->stored = Catalog::StoredName(table->schema, table->name);
    table->location = connection.Schema(table->database) + Quoted(table->stored);

    const TableDef &definition = statement.definition;
    std::size_t keys = 0;
    for (const ConstraintDef &constraint : definition.constraints)
        keys += constraint.kind == ConstraintDef::Kind::PrimaryKey;
    for (const ColumnDef &column : definition.columns)
        for (const ConstraintDef &constraint : column.constraints)
            keys += constraint.kind == ConstraintDef::Kind::PrimaryKey;
    if (keys > 1)
        throw LocatedError(statement.line, 8110,
                           "Cannot add multiple PRIMARY KEY constraints to table '" + table->name + "'.", 16);
    const auto isKey = [&](const std::string &column) {
        for (const ConstraintDef &constraint : definition.constraints)
            if (constraint.kind == ConstraintDef::Kind::PrimaryKey)
                for (const IndexColumn &part : constraint.columns)
                    if (SameWord(part.name, column))
                        return true;
        return false;
    };
    for (const ColumnDef &column : definition.columns) {
        if (table->Find(column.name))
            throw LocatedError(column.line, 2705,
                               "Column names in each table must be unique. Column name '" + column.name +
                                   "' in table '" + table->name + "' is specified more than once.",
                               16, 3);
        if (column.computed)
            continue;
        Column made = MakeColumn(*table, column);
        if (isKey(column.name)) {
            if (column.nullable.value_or(false))
                throw LocatedError(
                    column.line, 8111,
                    "Cannot define PRIMARY KEY constraint on nullable column in table '" + table->name + "'.", 16);
            made.nullable = false;
        }
        table->layout.push_back({made.stored, made.type.StoredAs(), 0});
        table->columns.push_back(std::move(made));
    }
    std::vector<Column> ordered;
    for (const ColumnDef &column : definition.columns)
        ordered.push_back(column.computed ? MakeColumn(*table, column) : *table->Find(column.name));
    int id = 0;
    for (Column &column : ordered) {
        column.id = ++id;
        for (StoredColumn &stored : table->layout)
            if (!column.IsComputed() && stored.name == column.stored)
                stored.column = column.id;
    }
    table->columns = std::move(ordered);
    for (const ColumnDef &column : definition.columns)
        for (const ConstraintDef &constraint : column.constraints)
            AddConstraint(*table, constraint, column.name);
    for (const ConstraintDef &constraint : definition.constraints)
        AddConstraint(*table, constraint, "");
    CreateStored(*table);
    catalog.Save(*table);
    unit.Keep();
}

TablePtr Definitions::CreateFor(const ObjectName &name, const std::vector<ResultColumn> &columns, int line)
{
    auto table = std::make_shared<Table>();
    table->name = name.name;
    for (const ResultColumn &result : columns) {
        if (result.name.empty())
            throw LocatedError(line, 1038,
                               "An object or column name is missing or empty. For SELECT INTO statements, verify each "
                               "column has a name. For other statements, look for empty alias names.",
                               15);
        if (table->Find(result.name))
            throw LocatedError(line, 2705,
                               "Column names in each table must be unique. Column name '" + result.name +
                                   "' in table '" + name.name + "' is specified more than once.",
                               16, 3);
        Column column;
        column.id = static_cast<int>(table->columns.size()) + 1;
        column.name = column.stored = result.name;
        column.type = result.type;
        if (column.type.IsInteger())
            column.type.precision = 0;
        if ((column.type.IsText() || column.type.IsBinary()) && column.type.length == 0 && !column.type.IsLong())
            column.type.length = 1;
        column.userType = result.userType;
        column.nullable = result.nullable;
        column.padded = executor.options.dialect.ansiPadding;
        column.identity = result.identity && !table->Identity();
        table->layout.push_back({column.stored, column.type.StoredAs(), column.id});
        table->columns.push_back(std::move(column));
    }
    if (name.IsTemporary()) {
        if (executor.FindTemporary(name.name))
            throw Error(2714, "There is already an object named '" + name.name + "' in the database.", 16, 6);
        table->temporary = true;
        table->id = --executor.lastTemporaryId;
        table->database = "tempdb";
        table->stored = LowerCase(name.name) + ":" + std::to_string(++executor.lastTemporary);
        table->location = "temp." + Quoted(table->stored);
        CreateStored(*table);
        executor.temporaries.push_back({LowerCase(name.name), table, executor.frame->depth});
        return table;
    }
    table->database = DatabaseOf(name);
    PermitChange(table->database, "CREATE TABLE");
    table->schema = name.schema.empty() ? "dbo" : name.schema;
    CheckName(table->database, table->schema, table->name);
    table->id = catalog.NewId(table->database);
    table->stored = Catalog::StoredName(table->schema, table->name);
    table->location = connection.Schema(table->database) + Quoted(table->stored);
    CreateStored(*table);
    catalog.Save(*table);
    return table;
}

// ---------------------------------------------------------------- ALTER TABLE

std::shared_ptr<Table> Definitions::Changeable(const ObjectName &name, int missingNumber,
                                               const std::string &missingText)
{
    const TablePtr table =
        name.IsTemporary()
            ? executor.FindTemporary(name.name)
            : std::dynamic_pointer_cast<const Table>(catalog.Find(DatabaseOf(name), name.schema, name.name));
    if (!table)
        throw Error(missingNumber, missingText);
    if (!table->temporary)
        PermitChange(table->database, "CREATE TABLE");
    return std::make_shared<Table>(*table);
}

void Definitions::AlterTable(const AlterTableStatement &statement)
{
    using Action = AlterTableStatement::Action;
    const std::shared_ptr<Table> table = Changeable(statement.table, 4902,
                                                    "Cannot find the object \"" + statement.table.ToString() +
                                                        "\" because it does not exist or you do not have permissions.");
    Executor::Unit unit(executor, table->temporary ? "" : table->database, true);
    switch (statement.action) {
    case Action::Add:
        AddColumns(*table, statement);
        break;
    case Action::AlterColumn:
        AlterColumn(*table, statement.definition.columns[0]);
        break;
    case Action::Drop:
        DropParts(*table, statement);
        break;
    case Action::CheckConstraint:
    case Action::NoCheckConstraint:
        SwitchConstraints(*table, statement, statement.action == Action::CheckConstraint);
        break;
    }
    if (table->temporary) {
        const TablePtr old = executor.FindTemporary(statement.table.name);
        for (auto &entry : executor.temporaries)
            if (entry.table == old)
                entry.table = table;
        executor.poolKeys.erase(old.get());
    } else {
        catalog.Save(*table);
    }
    unit.Keep();
}

void Definitions::CheckForeignKey(const Table &table, const ForeignKey &key)
{
    const TablePtr known = key.otherTable == table.id
                               ? nullptr
                               : std::dynamic_pointer_cast<const Table>(catalog.Find(table.database, key.otherTable));
    const Table &other = known ? *known : table;
    std::string given, same;
    for (std::size_t i = 0; i < key.columns.size(); ++i) {
        const std::string column = "c." + Quoted(table.Find(key.columns[i])->stored);
        given += column + " IS NOT NULL AND ";
        same += (i ? " AND p." : "p.") + Quoted(other.Find(key.otherColumns[i])->stored) + " = " + column;
    }
    if (Sql(connection.Handle(), "SELECT 1 FROM " + table.location + " AS c WHERE " + given +
                                     "NOT EXISTS (SELECT 1 FROM " + other.location + " AS p WHERE " + same +
                                     ") LIMIT 1")
            .Row())
        throw Error(547,
                    "The ALTER TABLE statement conflicted with the FOREIGN KEY constraint \"" + key.name +
                        "\". The conflict occurred in database \"" + table.database + "\", table \"" + other.schema +
                        "." + other.name + "\".",
                    16, 0);
}

void Definitions::CheckCondition(const Table &table, const korvelsql::Check &check)
{
    Binder binder(executor, executor.options.dialect);
    const std::string condition = binder.TableExpression(table, *Parse(check.text), true);
    Sentence broken;
    broken.sql = "SELECT 1 FROM " + table.location + " WHERE NOT " + condition + " LIMIT 1";
    Executor::Running running(executor, broken, nullptr, {});
    if (running.Step())
        throw Error(547,
                    "The ALTER TABLE statement conflicted with the CHECK constraint \"" + check.name +
                        "\". The conflict occurred in database \"" + table.database + "\", table \"" + table.schema +
                        "." + table.name + "\".",
                    16, 0);
}

void Definitions::AddColumns(Table &table, const AlterTableStatement &statement)
{
    const std::size_t indexesBefore = table.indexes.size(), checksBefore = table.checks.size(),
                      keysBefore = table.foreignKeys.size();
    std::vector<std::string> added;
    for (const ColumnDef &definition : statement.definition.columns) {
        if (table.Find(definition.name))
            throw LocatedError(definition.line, 2705,
                               "Column names in each table must be unique. Column name '" + definition.name +
                                   "' in table '" + table.name + "' is specified more than once.",
                               16, 4);
        Column column = MakeColumn(table, definition);
        if (!column.IsComputed())
            table.layout.push_back({column.stored, column.type.StoredAs(), column.id});
        added.push_back(column.name);
        table.columns.push_back(std::move(column));
    }
    for (const ColumnDef &definition : statement.definition.columns)
        for (const ConstraintDef &constraint : definition.constraints)
            AddConstraint(table, constraint, definition.name);
    for (const ConstraintDef &constraint : statement.definition.constraints)
        AddConstraint(table, constraint, "");

    // New columns are empty at first: fill them, then ask for values.
    const bool hasRows = Sql(connection.Handle(), "SELECT 1 FROM " + table.location + " LIMIT 1").Row();
    Table loose = table;
    for (Column &column : loose.columns)
        if (std::find(added.begin(), added.end(), column.name) != added.end())
            column.nullable = true;
    loose.checks.resize(checksBefore);
    loose.foreignKeys.resize(keysBefore);
    if (!added.empty())
        RewriteStored(loose);
    for (std::size_t i = 0; hasRows && i < statement.definition.columns.size(); ++i) {
        const ColumnDef &definition = statement.definition.columns[i];
        const Column &column = *table.Find(definition.name);
        if (column.IsComputed())
            continue;
        const bool withValues = std::any_of(definition.constraints.begin(), definition.constraints.end(),
                                            [](const ConstraintDef &constraint) { return constraint.withValues; });
        std::string value;
        if (column.identity) {
            value = "(SELECT " + std::to_string(column.seed) + " + " + std::to_string(column.increment) +
                    " * count(*) FROM " + table.location + " AS o WHERE o.rowid < " + Quoted(table.stored) + ".rowid)";
        } else if (column.type.id == TypeId::Timestamp) {
            value = "korvel_rowversion()";
        } else if (!column.defaultText.empty() && (!column.nullable || withValues)) {
            Binder binder(executor, executor.options.dialect);
            value = binder.ColumnValue(column);
        } else if (!column.nullable) {
            throw Error(4901, "ALTER TABLE only allows columns to be added that can contain nulls, or have a DEFAULT "
                              "definition specified, or the column being added is an identity or timestamp column, or "
                              "alternatively if none of the previous conditions are satisfied the table must be empty "
                              "to allow addition of this column. Column '" +
                                  column.name + "' cannot be added to non-empty table '" + table.name +
                                  "' because it does not satisfy these conditions.");
        }
        if (value.empty())
            continue;
        Sentence fill;
        fill.sql = "UPDATE " + table.location + " SET " + Quoted(column.stored) + " = " + value;
        {
            Executor::Running running(executor, fill, nullptr, {});
            running.Step();
        }
        if (column.identity && !table.temporary) {
            Sql last(connection.Handle(), "SELECT max(" + Quoted(column.stored) + ") FROM " + table.location);
            last.Row();
            executor.identities[{table.database, table.id}] = {last.Int(0), true};
        }
    }
    for (std::size_t i = checksBefore; i < table.checks.size(); ++i) {
        table.checks[i].disabled = false;
        if (hasRows && !statement.noCheck)
            CheckCondition(table, table.checks[i]);
    }
    for (std::size_t i = keysBefore; i < table.foreignKeys.size(); ++i)
        if (hasRows && !statement.noCheck)
            CheckForeignKey(table, table.foreignKeys[i]);
    RewriteStored(table);
    for (std::size_t i = indexesBefore; i < table.indexes.size(); ++i)
        CreateStoredIndex(table, table.indexes[i]);
}

void Definitions::AlterColumn(Table &table, const ColumnDef &definition)
{
    const auto column = std::find_if(table.columns.begin(), table.columns.end(), [&](const Column &candidate) {
        return SameWord(candidate.name, definition.name);
    });
    if (column == table.columns.end())
        throw LocatedError(definition.line, 4924,
                           "ALTER TABLE ALTER COLUMN failed because column '" + definition.name +
                               "' does not exist in table '" + table.name + "'.",
                           16);
    if (column->IsComputed())
        throw LocatedError(definition.line, 4928,
                           "Cannot alter column '" + column->name + "' because it is 'COMPUTED'.", 16);
    Binder binder(executor, executor.options.dialect);
    bool nullable = true;
    std::string userType;
    const Type type = binder.FindType(definition.type, TypePlace::Declaration, &nullable, &userType);
    const Column old = *column;
    const bool sameKind =
        old.type.id == type.id && old.type.scale == type.scale && old.type.StoredAs() == type.StoredAs();
    const bool grows = sameKind &&
                       (type.length == Type::max || (old.type.length != Type::max && type.length >= old.type.length)) &&
                       type.precision >= old.type.precision;
    if (!grows || old.nullable != definition.nullable.value_or(nullable)) {
        for (const Index &index : table.indexes)
            for (const IndexColumn &part : index.columns)
                if (SameWord(part.name, old.name) && !grows)
                    throw Error(5074, "The object '" + index.name + "' is dependent on column '" + old.name + "'.");
    }
    column->type = type;
    column->userType = userType;
    column->nullable = definition.nullable.value_or(nullable);
    const auto nulls = [&] {
        if (!column->nullable && Sql(connection.Handle(), "SELECT 1 FROM " + table.location + " WHERE " +
                                                              Quoted(column->stored) + " IS NULL LIMIT 1")
                                     .Row())
            throw Error(515,
                        "Cannot insert the value NULL into column '" + column->name + "', table '" + table.database +
                            "." + table.schema + "." + table.name + "'; column does not allow nulls. UPDATE fails.",
                        16, 2);
    };
    if (grows && !(type.IsFixed() && type.length != old.type.length)) {
        nulls();
        RewriteStored(table);
        return;
    }
    // The values move into a new column; the old one stays behind, empty.
    for (int number = 1; std::any_of(table.layout.begin(), table.layout.end(),
                                     [&](const StoredColumn &stored) { return SameWord(stored.name, column->stored); });
         ++number)
        column->stored = column->name + "~" + std::to_string(number);
    for (StoredColumn &stored : table.layout)
        if (stored.column == old.id)
            stored.column = 0;
    table.layout.push_back({column->stored, type.StoredAs(), old.id});
    Table loose = table;
    for (Column &other : loose.columns)
        if (other.id == old.id)
            other.nullable = true;
    // Checks over the column are written for its new type.
    const auto checks = std::exchange(loose.checks, {});
    RewriteStored(loose);
    const std::string value = binder.ConvertedColumn(old, *column);
    Sentence move;
    move.sql = "UPDATE " + table.location + " SET " + Quoted(column->stored) + " = " + value + ", " +
               Quoted(old.stored) + " = NULL";
    {
        Executor::Running running(executor, move, nullptr, {});
        running.Step();
    }
    nulls();
    RewriteStored(table);
}

void Definitions::DropParts(Table &table, const AlterTableStatement &statement)
{
    sqlite3 *handle = connection.Handle();
    for (const std::string &name : statement.dropConstraints) {
        const auto same = [&](const auto &part) { return SameWord(part.name, name); };
        if (const auto check = std::find_if(table.checks.begin(), table.checks.end(), same);
            check != table.checks.end()) {
            table.checks.erase(check);
        } else if (const auto key = std::find_if(table.foreignKeys.begin(), table.foreignKeys.end(), same);
                   key != table.foreignKeys.end()) {
            table.foreignKeys.erase(key);
        } else if (const auto index = std::find_if(table.indexes.begin(), table.indexes.end(), same);
                   index != table.indexes.end() && index->kind != Index::Kind::Index) {
            if (!table.temporary) {
                Sql reference(handle, "SELECT DISTINCT o.name FROM " + connection.Schema(table.database) +
                                          "\"sys$foreignKeys\" f JOIN " + connection.Schema(table.database) +
                                          "\"sys$objects\" o ON o.id = f.id WHERE f.otherObject = ?1");
                if (reference.With(table.id).Row())
                    throw Error(3725,
                                "The constraint '" + index->name + "' is being referenced by table '" + table.name +
                                    "', foreign key constraint '" + reference.Text(0) + "'.",
                                16, 0);
            }
            DropStoredIndex(table, *index);
            table.indexes.erase(index);
        } else {
            const auto column = std::find_if(table.columns.begin(), table.columns.end(), [&](const Column &candidate) {
                return candidate.defaultId && SameWord(candidate.defaultName, name);
            });
            if (column == table.columns.end()) {
                if (statement.ifExists)
                    continue;
                throw Error(3728, "'" + name + "' is not a constraint.");
            }
            column->defaultId = 0;
            column->defaultName.clear();
            column->defaultText.clear();
        }
    }
    for (const std::string &name : statement.dropColumns) {
        const auto column = std::find_if(table.columns.begin(), table.columns.end(),
                                         [&](const Column &candidate) { return SameWord(candidate.name, name); });
        if (column == table.columns.end()) {
            if (statement.ifExists)
                continue;
            throw Error(4924, "ALTER TABLE DROP COLUMN failed because column '" + name + "' does not exist in table '" +
                                  table.name + "'.");
        }
        const auto depends = [&](const std::string &object) {
            throw Error(5074, "The object '" + object + "' is dependent on column '" + column->name + "'.");
        };
        if (column->defaultId)
            depends(column->defaultName);
        for (const auto *names : {&table.fullText, &table.fullTextTypes})
            if (std::any_of(names->begin(), names->end(),
                            [&](const std::string &part) { return SameWord(part, name); }))
                throw Error(7614,
                            "Cannot alter or drop column '" + name + "' because it is enabled for Full-Text Search.");
        for (const Index &index : table.indexes)
            for (const IndexColumn &part : index.columns)
                if (SameWord(part.name, name))
                    depends(index.name);
        for (const ForeignKey &key : table.foreignKeys)
            for (const std::string &part : key.columns)
                if (SameWord(part, name))
                    depends(key.name);
        const auto mentions = [&](const std::string &text) {
            for (const Token &token : Cut(text, {}))
                if ((token.kind == TokenKind::Word || token.kind == TokenKind::QuotedWord) &&
                    SameWord(token.Word(), name))
                    return true;
            return false;
        };
        for (const korvelsql::Check &check : table.checks)
            if (mentions(check.text))
                depends(check.name);
        for (const Column &other : table.columns)
            if (other.IsComputed() && &other != &*column && mentions(other.computed))
                depends(other.name);
        if (table.columns.size() == 1)
            throw Error(4923, "ALTER TABLE DROP COLUMN failed because '" + name +
                                  "' is the only data column in table '" + table.name +
                                  "'. A table must have at least one data column.");
        std::string empty;
        for (StoredColumn &stored : table.layout)
            if (stored.column == column->id && !column->IsComputed()) {
                stored.column = 0;
                empty = "UPDATE " + table.location + " SET " + Quoted(stored.name) + " = NULL";
            }
        table.columns.erase(column);
        if (!empty.empty()) {
            RewriteStored(table);
            korvelsql::Execute(handle, empty);
        }
    }
    RewriteStored(table);
}

void Definitions::SwitchConstraints(Table &table, const AlterTableStatement &statement, bool enable)
{
    const auto named = [&](const std::string &name) {
        return statement.names.empty() ||
               std::any_of(statement.names.begin(), statement.names.end(),
                           [&](const std::string &wanted) { return SameWord(wanted, name); });
    };
    std::size_t found = 0;
    for (korvelsql::Check &check : table.checks)
        if (named(check.name)) {
            check.disabled = !enable;
            ++found;
        }
    for (ForeignKey &key : table.foreignKeys)
        if (named(key.name)) {
            key.disabled = !enable;
            ++found;
        }
    if (found < statement.names.size())
        throw Error(4917, "Constraint '" + statement.names[0] + "' does not exist.");
    RewriteStored(table);
}

// ---------------------------------------------------------------- DROP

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

void Definitions::Drop(const DropStatement &statement)
{
    using What = DropStatement::What;
    static constexpr std::string_view words[] = {"table", "view",   "procedure", "function", "trigger",
                                                 "type",  "schema", "user",      "login",    "role"};
    for (const ObjectName &name : statement.names) {
        if (statement.what == What::Type) {
            Executor::Unit unit(executor, DatabaseOf(name), true);
            if (!catalog.FindType(DatabaseOf(name), name.name)) {
                if (statement.ifExists)
                    continue;
                throw Error(218, "Could not find the type '" + name.name +
                                     "'. Either it does not exist or you do not have the necessary permission.");
            }
            catalog.DropType(DatabaseOf(name), name.name);
            unit.Keep();
            continue;
        }
        if (statement.what == What::User || statement.what == What::Login || statement.what == What::Role) {
            Call(statement.what == What::User    ? "sp_dropuser"
                 : statement.what == What::Login ? "sp_droplogin"
                                                 : "sp_droprole",
                 {{"", name.name}});
            continue;
        }
        if (statement.what == What::Schema) {
            Executor::Unit unit(executor, DatabaseOf(name), true);
            Sql(connection.Handle(),
                "DELETE FROM " + connection.Schema(DatabaseOf(name)) + "\"sys$schemas\" WHERE name = ?1")
                .With(name.name)
                .Run();
            unit.Keep();
            continue;
        }
        if (name.IsTemporary() && statement.what == What::Table) {
            const TablePtr table = executor.FindTemporary(name.name);
            if (table) {
                Executor::Unit unit(executor, "", false);
                executor.DropTemporary(table);
                unit.Keep();
                continue;
            }
        } else {
            const std::string database = DatabaseOf(name);
            const ObjectPtr object = catalog.Find(database, name.schema, name.name);
            const auto fits = [&] {
                if (!object)
                    return false;
                switch (statement.what) {
                case What::Table:
                    return object->kind == ObjectKind::Table;
                case What::View:
                    return object->kind == ObjectKind::View;
                case What::Procedure:
                    return object->kind == ObjectKind::Procedure;
                case What::Function:
                    return object->kind == ObjectKind::ScalarFunction || object->kind == ObjectKind::InlineFunction ||
                           object->kind == ObjectKind::TableFunction;
                default:
                    return object->kind == ObjectKind::Trigger;
                }
            };
            const bool isPermitted =
                executor.frame->code->module ||
                connection.IsPermitted(database, "",
                                       statement.what == What::Table ? "CREATE TABLE" : "CREATE PROCEDURE");
            if (fits() && isPermitted) {
                Executor::Unit unit(executor, database, true);
                if (object->kind == ObjectKind::Table)
                    DropTable(std::static_pointer_cast<const Table>(object));
                else
                    catalog.Drop(*object);
                unit.Keep();
                continue;
            }
        }
        if (statement.ifExists)
            continue;
        if (const ObjectPtr other =
                name.IsTemporary() ? nullptr : catalog.Find(DatabaseOf(name), name.schema, name.name)) {
            static constexpr std::string_view kinds[] = {"table",    "view",     "procedure", "function",
                                                         "function", "function", "trigger"};
            const std::string kind(kinds[static_cast<int>(other->kind)]);
            const std::string wanted(words[static_cast<int>(statement.what)]);
            if (kind != wanted)
                throw Error(3705, "Cannot use DROP " + UpperCase(wanted) + " with '" + name.ToString() + "' because '" +
                                      name.ToString() + "' is a " + kind + ". Use DROP " + UpperCase(kind) + ".");
        }
        throw Error(3701,
                    "Cannot drop the " + std::string(words[static_cast<int>(statement.what)]) + " '" + name.ToString() +
                        "', because it does not exist or you do not have permission.",
                    11, 5);
    }
}

// ---------------------------------------------------------------- indexes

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
    CreateStoredIndex(*table, index);
    if (table->temporary) {
        const TablePtr before = executor.FindTemporary(statement.table.name);
        for (auto &entry : executor.temporaries)
            if (entry.table == before)
                entry.table = table;
        executor.poolKeys.erase(before.get());
    } else {
        catalog.Save(*table);
    }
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
        if (!table->temporary)
            catalog.Save(*table);
        unit.Keep();
    }
}

// ---------------------------------------------------------------- procedures, functions, views, triggers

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
    const std::string schema = statement.name.schema.empty() ? "dbo" : statement.name.schema;
    const auto old = std::dynamic_pointer_cast<const Module>(catalog.Find(database, schema, statement.name.name));
    if (statement.alter && !old)
        throw Error(208, "Invalid object name '" + statement.name.ToString() + "'.", 16, 6);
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

    Binder binder(executor, executor.options.dialect);
    std::vector<Type> types;
    for (const ParameterDef &parameter : statement.parameters)
        types.push_back(binder.FindType(parameter.type, TypePlace::Declaration));

    if (statement.what == What::Trigger) {
        const auto table = std::dynamic_pointer_cast<const Table>(
            catalog.Find(database, statement.table.schema, statement.table.name));
        if (const ObjectPtr view = catalog.Find(database, statement.table.schema, statement.table.name);
            view && view->kind == ObjectKind::View)
            throw Error(40510, "A trigger on a view is not supported by the local server.");
        if (!table)
            throw Error(8197,
                        "The object '" + statement.table.name + "' does not exist or is invalid for this operation.",
                        16, 4);
        module->table = table->id;
        module->trigger = {module->id,         module->name,        schema, statement.onInsert, statement.onUpdate,
                           statement.onDelete, statement.insteadOf, false};
    } else if (statement.what == What::View || statement.what == What::InlineFunction) {
        // Its columns are those that its query gives now.
        std::map<std::string, Type> parameters;
        for (std::size_t i = 0; i < types.size(); ++i)
            parameters[LowerCase(statement.parameters[i].name)] = types[i];
        const std::vector<ResultColumn> columns = binder.ModuleColumns(*statement.query, parameters);
        if (!statement.columns.empty() && statement.columns.size() != columns.size())
            throw LocatedError(statement.line, statement.columns.size() > columns.size() ? 8158 : 8159,
                               "'" + module->name + "' has " +
                                   (statement.columns.size() > columns.size() ? "more" : "fewer") +
                                   " columns than were specified in the column list.",
                               16);
        for (const ResultColumn &result : columns) {
            Column column;
            column.id = static_cast<int>(module->columns.size()) + 1;
            column.name = statement.columns.empty() ? result.name : statement.columns[module->columns.size()];
            if (column.name.empty())
                throw LocatedError(statement.line, 4511,
                                   "Create View or Function failed because no column name was specified for column " +
                                       std::to_string(column.id) + ".",
                                   16);
            if (std::any_of(module->columns.begin(), module->columns.end(),
                            [&](const Column &other) { return SameWord(other.name, column.name); }))
                throw LocatedError(statement.line, 4506,
                                   "Column names in each view or function must be unique. Column name '" + column.name +
                                       "' in view or function '" + module->name + "' is specified more than once.",
                                   16);
            column.stored = column.name;
            column.type = result.type;
            column.userType = result.userType;
            column.nullable = result.nullable;
            module->columns.push_back(std::move(column));
        }
    } else if (statement.what == What::TableFunction) {
        Table table;
        table.name = statement.returnTable;
        table.temporary = true;
        for (const ColumnDef &column : statement.returnDef->columns)
            table.columns.push_back(MakeColumn(table, column));
        module->columns = table.columns;
    }

    std::vector<ParameterDef> parameters;
    if (statement.what == What::ScalarFunction) { // its value is a parameter without a name
        parameters.emplace_back();
        parameters[0].type = statement.returns;
        parameters[0].output = true;
        types.insert(types.begin(), binder.FindType(statement.returns, TypePlace::Declaration));
    }
    for (const ParameterDef &parameter : statement.parameters) {
        ParameterDef &copy = parameters.emplace_back();
        copy.name = parameter.name;
        copy.type = parameter.type;
        copy.output = parameter.output;
        if (parameter.defaultValue)
            copy.defaultValue = std::make_unique<Expr>(ExprKind::Literal);
    }

    // What can be compiled must compile; missing tables may come later.
    if (statement.what != What::View && statement.what != What::InlineFunction) {
        Frame inner;
        inner.code = executor.CompileModule(module);
        RowChanges changed;
        if (statement.what == What::Trigger) {
            changed.table = std::dynamic_pointer_cast<const Table>(catalog.Find(database, module->table));
            inner.changed = &changed;
        }
        inner.isFunction = statement.what == What::ScalarFunction || statement.what == What::TableFunction;
        Executor::Visit visit(executor, inner);
        for (const ParameterDef &parameter : statement.parameters)
            if (parameter.defaultValue && parameter.defaultValue->kind == ExprKind::Default)
                throw LocatedError(statement.line, 156, "Incorrect syntax near the keyword 'DEFAULT'.");
        executor.CheckAll(*inner.code);
    }
    catalog.Save(*module, parameters, types);
    unit.Keep();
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
    const auto table =
        std::dynamic_pointer_cast<const Table>(catalog.Find(database, statement.table.schema, statement.table.name));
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

// ---------------------------------------------------------------- types, databases, renaming

void Definitions::CreateType(const CreateTypeStatement &statement)
{
    const std::string database = DatabaseOf(statement.name);
    if (TypeNamed(statement.name.name) || catalog.FindType(database, statement.name.name))
        throw Error(219, "The type '" + statement.name.name +
                             "' already exists, or you do not have permission to create it.");
    Binder binder(executor, executor.options.dialect);
    UserType type;
    type.name = statement.name.name;
    type.type = binder.FindType(statement.base, TypePlace::Declaration);
    type.nullable = statement.nullable.value_or(true);
    Executor::Unit unit(executor, database, true);
    catalog.SaveType(database, type);
    unit.Keep();
}

void Definitions::CreateDatabase(const DatabaseStatement &statement)
{
    if (statement.kind == StatementKind::CreateSchema) {
        const std::string database = executor.CurrentDatabase();
        PermitChange(database, "CREATE SCHEMA");
        Executor::Unit unit(executor, database, true);
        catalog.Find(database, "", "sysobjects");
        Sql(connection.Handle(),
            "INSERT OR IGNORE INTO " + connection.Schema(database) + "\"sys$schemas\"(name) VALUES (?1)")
            .With(statement.names[0])
            .Run();
        unit.Keep();
        return;
    }
    if (executor.transactions > 0)
        throw Error(226,
                    std::string(statement.kind == StatementKind::CreateDatabase ? "CREATE" : "DROP") +
                        " DATABASE statement not allowed within multi-statement transaction.",
                    16, 6);
    if (!connection.GetLogin().IsIn("dbcreator"))
        throw Error(262, "CREATE DATABASE permission denied in database 'master'.", 14);
    for (const std::string &name : statement.names) {
        if (statement.kind == StatementKind::CreateDatabase) {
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
    if (table.Find(name))
        throw Error(15335,
                    "Error: The new name '" + name +
                        "' is already in use as a COLUMN name and would cause a duplicate that is not permitted.",
                    11);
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

void Definitions::ChangePermission(const PermissionStatement &statement)
{
    if (statement.object.IsGiven() &&
        !catalog.Find(DatabaseOf(statement.object), statement.object.schema, statement.object.name))
        throw Error(15151, "Cannot find the object '" + statement.object.name +
                               "', because it does not exist or you do not have permission.");
    for (const std::string &right : statement.rights)
        for (const std::string &grantee : statement.grantees)
            Call("sys$permission", {{"@verb", statement.verb},
                                    {"@right", right},
                                    {"@object", statement.object.name},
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
    } else if (statement.what == "USER") {
        if (isNew)
            Call("sp_adduser", {{"@loginame", statement.login.empty() ? statement.name : statement.login},
                                {"@name_in_db", statement.name}});
    } else if (isNew) {
        Call("sp_addrole", {{"@rolename", statement.name}});
    } else if (!statement.addMember.empty()) {
        Call("sp_addrolemember", {{"@rolename", statement.name}, {"@membername", statement.addMember}});
    } else if (!statement.dropMember.empty()) {
        Call("sp_droprolemember", {{"@rolename", statement.name}, {"@membername", statement.dropMember}});
    }
}

} // namespace korvelsql
