// #tables and table variables: tables of SQLite's temporary database, under names of their own. Emptied ones wait for
// the next call of the same text, because a new table makes SQLite compile all statements anew.
#include "localserver/language/Definitions.h"
#include "localserver/language/Executor.h"
#include "localserver/language/Parser.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Sql.h"

#include <algorithm>

namespace korvelsql
{
TablePtr Executor::FindTemporary(std::string_view name)
{
    const std::string key = LowerCase(name);
    if (key[0] == '@') {
        if (!frame || !frame->code)
            return nullptr;
        const auto found = frame->code->byName.find(key);
        return found == frame->code->byName.end() ? nullptr : frame->tables[static_cast<std::size_t>(found->second)];
    }
    if (frame && frame->isFunction)
        throw Error(2772, "Cannot access temporary tables from within a function.");
    if (comingTables && comingTables->contains(key))
        return nullptr;
    for (std::size_t i = temporaries.size(); i-- > 0;)
        if (temporaries[i].name == key)
            return temporaries[i].table;
    return nullptr;
}

std::shared_ptr<RowSource> Executor::TemporaryTables(bool columns)
{
    class Source : public RowSource
    {
    public:
        Source(Executor &executor, bool columns) : executor(executor), columns(columns) {}
        void Produce(std::span<sqlite3_value *const>, const Emit &emit) override
        {
            Settings &settings = executor.connection.GetSettings();
            const Value now =
                Convert(Value::Number(Type::Seconds(TypeId::DateTime2), settings.now), TypeId::DateTime, settings);
            for (const Temporary &entry : executor.temporaries) {
                const Value id = Value::Int(entry.table->id);
                if (!columns) { // SQL Server fills their names up, with a number at the end
                    std::string name = entry.table->name;
                    name.resize(std::max<std::size_t>(name.size(), 116), '_');
                    emit(std::vector{id, Value::Text(name + "000000000001"), now});
                    continue;
                }
                for (const Column &column : entry.table->columns)
                    emit(std::vector{id, Value::Int(column.id), Value::Text(column.name),
                                     Value::Number(TypeId::BigInt, column.type.Code()), Value::Int(column.nullable),
                                     Value::Int(column.identity)});
            }
        }

    private:
        Executor &executor;
        bool columns;
    };
    return std::make_shared<Source>(*this, columns);
}

// Worth its while from some hundred rows on. It stays when the table is emptied for the next call. SQLite has to know
// how much it finds: of an index by company and one by person it would take either.
void Executor::IndexTemporary(const TablePtr &table, const std::string &column)
{
    const std::string name = table->stored + ".search." + column;
    if (ownIndexes.contains(name) ||
        !Sql(connection.Handle(), "SELECT 1 FROM " + table->location + " LIMIT 1 OFFSET 300").Row())
        return;
    // Not while the table is being read; then the next time.
    if (sqlite3_exec(connection.Handle(),
                     ("CREATE INDEX IF NOT EXISTS temp." + Quoted(name) + " ON " + Quoted(table->stored) + "(" +
                      Quoted(column) + "); ANALYZE temp." + Quoted(name))
                         .c_str(),
                     nullptr, nullptr, nullptr) == SQLITE_OK)
        ownIndexes.insert(name);
}

std::shared_ptr<const TableDef> Executor::FindTableType(const TypeName &type)
{
    if (TypeNamed(type.name, type.first, type.second))
        return nullptr;
    const ModulePtr module = catalog.FindTableType(CurrentDatabase(), type.name);
    if (!module)
        return nullptr;
    auto &definition = tableTypes[module];
    if (!definition)
        definition = ParseTableText(module->text);
    return definition;
}

// How deep the calls are to whose end a table lives: a ##table stays as long as the connection.
int Executor::LevelOf(std::string_view name) const
{
    return !frame || name.starts_with("##") ? 0 : frame->depth;
}

// A procedure may have a #table called like one of its caller's, when both have the same columns: SQL Server may take
// one for the other.
void Executor::CheckTemporaryName(const std::string &name, const std::vector<std::string> &columns) const
{
    const std::string key = LowerCase(name);
    for (const Temporary &other : temporaries) {
        if (other.name != key)
            continue;
        if (other.level == LevelOf(name))
            throw Error(2714, "There is already an object named '" + name + "' in the database.", 16, 6);
        if (!std::ranges::equal(other.table->columns, columns, SameWord, &Column::name))
            throw Error(40511, "A calling procedure has a table '" + name +
                                   "' with other columns. Name one of them differently.");
    }
}

TablePtr Executor::CreateTemporary(const std::string &name, const TableDef &definition, bool variable)
{
    const std::string key = LowerCase(name);
    if (!variable) {
        std::vector<std::string> columns;
        for (const ColumnDef &column : definition.columns)
            columns.push_back(column.name);
        CheckTemporaryName(name, columns);
    }
    TablePtr table;
    while (!table) {
        const auto waiting = std::ranges::find_if(pool, [&](const TablePtr &other) {
            return other->definition == definition.serial && other->stamp == catalog.Stamp();
        });
        if (waiting == pool.end())
            break;
        const TablePtr found = *waiting;
        pool.erase(waiting);
        if (EmptyTemporary(*found))
            table = found;
    }
    if (!table)
        table =
            Definitions(*this).MakeTemporary(name, definition, key + ":" + std::to_string(++lastTemporary), variable);
    if (!variable)
        temporaries.push_back({key, table, LevelOf(name)});
    return table;
}

bool Executor::EmptyTemporary(const Table &table)
{
    return sqlite3_exec(connection.Handle(), ("DELETE FROM " + table.location).c_str(), nullptr, nullptr, nullptr) ==
           SQLITE_OK;
}

void Executor::DropTemporary(const TablePtr &table)
{
    identities.erase({"", table->id});
    std::erase_if(temporaries, [&](const Temporary &entry) { return entry.table == table; });
    if (table->definition && table->stamp == catalog.Stamp() && pool.size() < 100 && EmptyTemporary(*table))
        pool.push_back(table);
    else if (const std::string drop = "DROP TABLE IF EXISTS " + table->location;
             sqlite3_exec(connection.Handle(), drop.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
        korvelsql::Execute(connection.Handle(),
                           drop); // a cancel ended the first try, and would leave the others undone
}

void Executor::ReplaceTemporary(const TablePtr &table)
{
    for (Temporary &entry : temporaries)
        if (entry.table->id == table->id)
            entry.table = table;
}

// A rollback brings dropped ones back, and takes those that were made since. Those of calls that have ended go.
void Executor::RestoreTemporaries(std::vector<Temporary> before)
{
    temporaries = std::move(before);
    std::erase_if(pool, [&](const TablePtr &table) {
        return std::ranges::any_of(temporaries, [&](const Temporary &entry) { return entry.table->id == table->id; });
    });
    ownIndexes.clear();
    DropTemporariesFrom(frame ? frame->depth + 1 : 1);
}

void Executor::DropTemporariesFrom(int level)
{
    for (std::size_t i = temporaries.size(); i-- > 0;)
        if (temporaries[i].level >= level)
            DropTemporary(TablePtr(temporaries[i].table));
}

} // namespace korvelsql
