#include "localserver/language/Cascades.h"

#include "localserver/server/Connection.h"
#include "localserver/server/Sql.h"

namespace korvelsql
{
namespace
{
constexpr std::size_t valuesAtOnce = 50; // a function of SQLite takes about a hundred

std::string WatchName(std::size_t change)
{
    return "temp.\"sys$cascade" + std::to_string(change) + "\"";
}

std::vector<const Column *> StoredColumns(const Table &table)
{
    std::vector<const Column *> columns;
    for (const Column &column : table.columns)
        if (!column.IsComputed())
            columns.push_back(&column);
    return columns;
}

} // namespace

Executor::Cascades::Cascades(Executor &executor, const Plan &plan) : executor(executor)
{
    for (const Plan::Cascade &cascade : plan.cascades) {
        const std::vector<const Column *> columns = StoredColumns(*cascade.table);
        const bool isUpdate = cascade.kind == StatementKind::Update;
        const std::string change = std::to_string(changes.size());
        std::string body;
        for (std::size_t at = 0; at < columns.size() * (isUpdate ? 2 : 1); ++at) {
            if (at % valuesAtOnce == 0)
                body += std::string(at ? "); " : "") + "SELECT korvel_cascaded(" + change + ", " + std::to_string(at);
            body += (at < columns.size() ? ", old." : ", new.") + Quoted(columns[at % columns.size()]->stored);
        }
        isWatching = true;
        korvelsql::Execute(executor.connection.Handle(), "CREATE TRIGGER " + WatchName(changes.size()) + " AFTER " +
                                                             (isUpdate ? "UPDATE" : "DELETE") + " ON " +
                                                             cascade.table->location + " BEGIN " + body + "); END");
        RowChanges &rows = changes.emplace_back();
        rows.table = cascade.table;
        rows.kind = cascade.kind;
        rows.columns = cascade.columns;
    }
    if (isWatching)
        executor.cascades = this;
}

Executor::Cascades::~Cascades()
{
    try {
        End();
    } catch (const Error &) { // the transaction that they belonged to is gone
    }
}

void Executor::Cascades::End()
{
    if (!std::exchange(isWatching, false))
        return;
    executor.cascades = nullptr;
    for (std::size_t i = 0; i < changes.size(); ++i)
        korvelsql::Execute(executor.connection.Handle(), "DROP TRIGGER IF EXISTS " + WatchName(i));
}

void Executor::Cascades::Take(std::size_t change, std::size_t position, std::span<sqlite3_value *const> values)
{
    RowChanges &rows = changes[change];
    const std::vector<const Column *> columns = StoredColumns(*rows.table);
    if (position == 0)
        rows.deleted.emplace_back();
    for (std::size_t i = 0; i < values.size(); ++i)
        rows.deleted.back().push_back(Value::From(values[i], columns[(position + i) % columns.size()]->type));
}

void Executor::TakeCascaded(std::size_t change, std::size_t position, std::span<sqlite3_value *const> values)
{
    if (cascades)
        cascades->Take(change, position, values);
}

void Executor::Cascades::Fire()
{
    End();
    for (RowChanges &rows : changes) {
        if (rows.deleted.empty())
            continue;
        const std::ptrdiff_t width = static_cast<std::ptrdiff_t>(StoredColumns(*rows.table).size());
        for (auto &row : rows.deleted) {
            if (rows.kind != StatementKind::Update)
                continue;
            rows.inserted.emplace_back(row.begin() + width, row.end());
            row.erase(row.begin() + width, row.end());
        }
        executor.FireTriggers(rows, false);
    }
}

} // namespace korvelsql
