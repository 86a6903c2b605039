// #tables and table variables: tables of SQLite's temporary database, under names of their own. Emptied ones wait for
// the next call of the same text, because a new table makes SQLite compile all statements anew.
#include "localserver/language/Definitions.h"
#include "localserver/language/Executor.h"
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
    for (std::size_t i = temporaries.size(); i-- > 0;)
        if (temporaries[i].name == key)
            return temporaries[i].table;
    return nullptr;
}

TablePtr Executor::CreateTemporary(const std::string &name, const TableDef &definition, bool variable)
{
    const std::string key = LowerCase(name);
    const int level = frame ? frame->depth : 0;
    if (!variable)
        for (const Temporary &other : temporaries)
            if (other.name == key && other.level == level)
                throw Error(2714, "There is already an object named '" + name + "' in the database.", 16, 6);
    TablePtr table;
    const auto waiting = std::find_if(pool.begin(), pool.end(), [&](const Pooled &entry) {
        return entry.definition == definition.serial && entry.stamp == catalog.Stamp();
    });
    if (waiting != pool.end()) {
        table = waiting->table;
        pool.erase(waiting);
        korvelsql::Execute(connection.Handle(), "DELETE FROM " + table->location);
    } else {
        Definitions definitions(*this);
        table = definitions.MakeTemporary(name, definition,
                                          "temp.\"" + key + ":" + std::to_string(++lastTemporary) + "\"", variable);
        poolKeys[table.get()] = {definition.serial, catalog.Stamp()};
    }
    if (!variable)
        temporaries.push_back({key, table, level});
    return table;
}

void Executor::DropTemporary(const TablePtr &table)
{
    identities.erase({"", table->id});
    std::erase_if(temporaries, [&](const Temporary &entry) { return entry.table == table; });
    const auto key = poolKeys.find(table.get());
    if (key != poolKeys.end() && key->second.second == catalog.Stamp() && pool.size() < 100) {
        korvelsql::Execute(connection.Handle(), "DELETE FROM " + table->location);
        pool.push_back({key->second.first, key->second.second, table});
        return;
    }
    poolKeys.erase(table.get());
    korvelsql::Execute(connection.Handle(), "DROP TABLE IF EXISTS " + table->location);
}

void Executor::DropTemporariesFrom(int level)
{
    while (!temporaries.empty() && temporaries.back().level >= level)
        DropTemporary(TablePtr(temporaries.back().table));
}

} // namespace korvelsql
