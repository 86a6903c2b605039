// BEGIN TRANSACTION only counts. SQLite's own transaction begins with the first statement that writes.
#include "localserver/language/Definitions.h"
#include "localserver/language/Running.h"
#include "localserver/language/Unit.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Sql.h"

#include <algorithm>

namespace korvelsql
{
// ---------------------------------------------------------------- one statement

Executor::Unit::Unit(Executor &executor, const std::string &database, bool hasSteps)
    : executor(executor), lastTable(executor.lastTemporaryId)
{
    if (executor.doomed)
        throw Error(
            3930,
            "The current transaction cannot be committed and cannot support operations that write to the log file. Roll back the transaction.");
    Connection &connection = executor.connection;
    const bool wasOpen = connection.InTransaction();
    if (!database.empty() && !wasOpen)
        executor.catalog.Know(database);
    stamp = executor.catalog.Stamp();
    const bool onlyTemporary = database.empty() && !wasOpen && connection.IsLoose();
    if (!database.empty() || (executor.transactions > 0 && !onlyTemporary)) {
        executor.BeginWriting(database.empty() ? connection.Database() : database);
        isTransaction = !wasOpen && executor.transactions == 0;
    }
    if (!wasOpen && executor.catalog.Stamp() != stamp) { // somebody has changed definitions while this one waited
        if (isTransaction)
            connection.Commit(); // nothing is written yet
        throw DefinitionsChanged();
    }
    if (hasSteps && !isTransaction) {
        savepoint = "unit" + std::to_string(++executor.lastSavepoint);
        korvelsql::Execute(connection.Handle(), "SAVEPOINT " + savepoint);
    }
}

void Executor::Unit::Keep()
{
    if (!savepoint.empty())
        korvelsql::Execute(executor.connection.Handle(), "RELEASE " + savepoint);
    if (isTransaction) {
        executor.FlushIdentities();
        executor.connection.Commit();
        executor.ForgetIdentities();
    }
    isOpen = false; // not before: what could not be kept is undone
}

void Executor::Unit::Undo()
{
    sqlite3 *handle = executor.connection.Handle();
    if (!savepoint.empty() && executor.connection.InTransaction()) {
        sqlite3_exec(handle, ("ROLLBACK TO " + savepoint).c_str(), nullptr, nullptr, nullptr);
        sqlite3_exec(handle, ("RELEASE " + savepoint).c_str(), nullptr, nullptr, nullptr);
    }
    savepoint.clear();
    if (isTransaction) {
        isTransaction = false;
        executor.connection.Rollback();
        executor.FlushIdentities(); // what was given out stays so
        executor.ForgetIdentities();
    }
    std::erase_if(executor.temporaries, [&](const Temporary &entry) { return entry.table->id < lastTable; });
    if (executor.catalog.Stamp() != stamp)
        executor.catalog.Forget();
}

Executor::Unit::~Unit()
{
    if (!isOpen)
        return;
    try {
        Undo();
    } catch (const Error &) {
        // the error that led here is the one to tell
    }
}

// ---------------------------------------------------------------- transactions

std::string Executor::NameOf(const WordStatement &statement)
{
    if (!statement.word.starts_with("@"))
        return statement.word;
    const auto variable = FindVariable(statement.word);
    if (!variable)
        throw LocatedError(statement.line, 137, "Must declare the scalar variable \"" + statement.word + "\".");
    return frame->variables[static_cast<std::size_t>(variable->slot)].ToString();
}

// Takes the write lock; the first time, savepoints set so far become SQLite's: nothing was written between them.
void Executor::BeginWriting(const std::string &database)
{
    const bool begins = !connection.InTransaction();
    connection.BeginWriting(database);
    if (begins) {
        catalog.Refresh(); // from now on nobody else changes definitions
        catalogBefore = catalog.Stamp();
    }
    if (!begins || transactions == 0)
        return;
    temporariesBefore = temporaries;
    for (Savepoint &savepoint : savepoints) {
        savepoint.sqlite = "save" + std::to_string(++lastSavepoint);
        savepoint.temporaries = temporaries;
        korvelsql::Execute(connection.Handle(), "SAVEPOINT " + savepoint.sqlite);
    }
}

void Executor::Begin()
{
    ++transactions;
    connection.SetStatus("BEGIN TRANSACTION", transactions);
}

void Executor::Commit()
{
    if (transactions == 0)
        throw Error(3902, "The COMMIT TRANSACTION request has no corresponding BEGIN TRANSACTION.");
    if (doomed)
        throw Error(
            3930,
            "The current transaction cannot be committed and cannot support operations that write to the log file. Roll back the transaction.");
    if (transactions > 1) {
        --transactions;
        return;
    }
    if (connection.InTransaction()) {
        try {
            FlushIdentities();
            connection.Commit();
        } catch (const Error &) { // a full disk, for instance
            RollBackAll();
            throw;
        }
    }
    ForgetIdentities();
    transactions = 0;
    savepoints.clear();
    transactionName.clear();
    temporariesBefore.clear();
    connection.SetStatus("COMMIT TRANSACTION", 0);
}

void Executor::Save(const std::string &name)
{
    if (transactions == 0)
        throw Error(628, "Cannot issue SAVE TRANSACTION when there is no active transaction.");
    Savepoint savepoint;
    savepoint.name = name;
    if (connection.InTransaction()) {
        savepoint.sqlite = "save" + std::to_string(++lastSavepoint);
        savepoint.temporaries = temporaries;
        korvelsql::Execute(connection.Handle(), "SAVEPOINT " + savepoint.sqlite);
    }
    savepoints.push_back(std::move(savepoint));
}

// Table variables keep what they hold, whatever is rolled back.
class Executor::TableVariables
{
public:
    explicit TableVariables(Executor &executor) : executor(executor)
    {
        for (const Frame *at = executor.frame; at; at = at->caller)
            for (const TablePtr &table : at->tables)
                if (table && std::ranges::find(at->lent, table) == at->lent.end())
                    kept.push_back({table, Rows(*table)});
    }

    void Restore()
    {
        for (const Kept &entry : kept) {
            const Table &table = *entry.table;
            if (!executor.EmptyTemporary(table)) // it was made within the transaction
                Definitions(executor).CreateStored(table);
            Sentence insert;
            std::string names = "rowid", values = "?1";
            int number = 1;
            for (const Column &column : table.columns)
                if (!column.IsComputed()) {
                    names += ", " + Quoted(column.stored);
                    values += ", ?" + std::to_string(++number);
                }
            insert.sql = "INSERT INTO " + table.location + "(" + names + ") VALUES (" + values + ")";
            for (const auto &row : entry.rows) {
                Running running(executor, insert, nullptr, row);
                running.Step();
            }
        }
    }

private:
    std::vector<std::vector<Value>> Rows(const Table &table)
    {
        Sentence all;
        all.sql = "SELECT rowid";
        all.types.push_back(TypeId::BigInt);
        for (const Column &column : table.columns)
            if (!column.IsComputed()) {
                all.sql += ", " + Quoted(column.stored);
                all.types.push_back(column.type);
            }
        all.sql += " FROM " + table.location;
        std::vector<std::vector<Value>> rows;
        Running running(executor, all, nullptr, {});
        while (running.Step()) {
            auto &row = rows.emplace_back();
            for (std::size_t i = 0; i < all.types.size(); ++i)
                row.push_back(running.Column(static_cast<int>(i)));
        }
        return rows;
    }

    struct Kept {
        TablePtr table;
        std::vector<std::vector<Value>> rows;
    };
    Executor &executor;
    std::vector<Kept> kept;
};

void Executor::Rollback(const std::string &name)
{
    if (insertingExecute)
        throw Error(3915, "Cannot use the ROLLBACK statement within an INSERT-EXEC statement.");
    if (transactions == 0)
        throw Error(3903, "The ROLLBACK TRANSACTION request has no corresponding BEGIN TRANSACTION.");
    const auto same = [&](const Savepoint &savepoint) { return savepoint.name == name; };
    const auto found = name.empty() ? savepoints.rend() : std::find_if(savepoints.rbegin(), savepoints.rend(), same);
    if (found == savepoints.rend()) {
        if (!name.empty() && name != transactionName)
            throw Error(6401, "Cannot roll back " + name + ". No transaction or savepoint of that name was found.");
        RollBackAll();
        return;
    }
    if (doomed)
        throw Error(
            3931,
            "The current transaction cannot be committed and cannot be rolled back to a savepoint. Roll back the entire transaction.");
    if (found->sqlite.empty())
        return; // nothing was written since
    TableVariables variables(*this);
    korvelsql::Execute(connection.Handle(), "ROLLBACK TO " + found->sqlite);
    variables.Restore();
    RestoreTemporaries(found->temporaries);
    savepoints.erase(found.base(), savepoints.end());
    if (catalog.Stamp() != catalogBefore)
        catalog.Forget();
}

void Executor::RollBackAll()
{
    if (connection.InTransaction()) {
        TableVariables variables(*this);
        connection.Rollback();
        transactions = 0;
        FlushIdentities();
        variables.Restore();
        RestoreTemporaries(temporariesBefore);
        if (catalog.Stamp() != catalogBefore) // compiled statements stay good when no definition was touched
            catalog.Forget();
    }
    transactions = 0;
    doomed = false;
    rolledBack = true;
    savepoints.clear();
    ForgetIdentities();
    transactionName.clear();
    connection.SetStatus("ROLLBACK TRANSACTION", 0);
}

// ---------------------------------------------------------------- identity values

// Another connection may count on once the write lock is given back. Temporary tables are this connection's own.
void Executor::ForgetIdentities()
{
    std::erase_if(identities, [](const auto &entry) { return !entry.first.first.empty(); });
}

// They are counted in memory and written down when SQLite's transaction ends, whatever its end.
void Executor::FlushIdentities()
{
    const bool outermost = !connection.InTransaction();
    try {
        for (auto &[key, state] : identities) {
            if (!state.changed || key.first.empty())
                continue;
            if (outermost)
                connection.BeginWriting(key.first);
            Sql(connection.Handle(),
                "INSERT INTO " + connection.Schema(key.first) +
                    "\"sys$identity\"(object, last) VALUES (?1, ?2) ON CONFLICT(object) DO UPDATE SET last = excluded.last")
                .With(key.second, *state.last)
                .Run();
            state.changed = false;
            if (outermost)
                connection.Commit();
        }
    } catch (const Error &) {
        if (outermost)
            connection.Rollback();
        throw;
    }
}

Value Executor::NextIdentity(const Value *given)
{
    const Column &column = *identityColumn;
    std::int64_t value;
    if (given) {
        value = given->Int64();
        // Only a value beyond the counter moves it.
        if (!identity->last || (column.increment > 0 ? value > *identity->last : value < *identity->last)) {
            identity->last = value;
            identity->changed = true;
        }
    } else {
        value = identity->last ? *identity->last + column.increment : column.seed;
        identity->last = value;
        identity->changed = true;
    }
    const Value result = Value::Number(column.type, value);
    static const std::pair<TypeId, std::int64_t> largest[] = {
        {TypeId::TinyInt, 255}, {TypeId::SmallInt, 32767}, {TypeId::Int, 2147483647}};
    for (const auto &[type, limit] : largest)
        if (column.type.id == type && value > limit)
            throw Error(8115, "Arithmetic overflow error converting IDENTITY to data type " +
                                  std::string(column.type.Name()) + ".");
    Type wide = Type::Decimal(38, 0);
    newIdentity = Value::Number(wide, value);
    return result;
}

} // namespace korvelsql
