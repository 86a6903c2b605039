// What the caller is told: PRINT, RAISERROR, THROW, and refused rows in SQL Server's words.
#include "localserver/language/AtEnd.h"
#include "localserver/language/Running.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Sql.h"

#include <algorithm>
#include <chrono>
#include <cstring>
#include <thread>

namespace korvelsql
{
namespace
{
// A place of a RAISERROR text: "%-8.3s".
struct Place {
    std::string flags;
    int width = -1, precision = -1; // -1: not given
    char kind = '\0';
    bool Has(char flag) const { return flags.find(flag) != flags.npos; }
};

// A number by printf's own rules; its width is filled up later, except with zeros.
std::string Written(const Place &place, std::int64_t number)
{
    std::string format = "%" + place.flags.substr(0, 5);
    if (place.precision >= 0)
        format += "." + std::to_string(std::min(place.precision, 60));
    else if (place.Has('0') && !place.Has('-') && place.width > 0)
        format += std::to_string(std::min(place.width, 60));
    format += std::string("ll") + place.kind;
    char buffer[100];
    std::snprintf(buffer, sizeof buffer, format.c_str(), static_cast<long long>(number));
    return buffer;
}

// Writes a text with its arguments: %s %d %i %u %x %X %o with flags, width and precision, as RAISERROR knows them.
class Formatter
{
public:
    Formatter(const std::string &pattern, std::span<const Value> arguments) : pattern(pattern), arguments(arguments) {}

    std::string Text()
    {
        std::string text;
        while (at < pattern.size()) {
            if (pattern[at] != '%' || at + 1 == pattern.size()) {
                text += pattern[at++];
            } else if (pattern[at + 1] == '%') {
                text += '%';
                at += 2;
            } else {
                text += Fill(ReadPlace());
            }
        }
        return text;
    }

private:
    char Here() const { return at < pattern.size() ? pattern[at] : '\0'; }
    Value Argument() { return next < arguments.size() ? arguments[next++] : Value(); }

    Place ReadPlace()
    {
        const std::size_t start = at++;
        Place place;
        while (Here() && std::strchr("-+ #0", Here()))
            place.flags += pattern[at++];
        place.width = ReadNumber(-1);
        if (Here() == '.') {
            ++at;
            place.precision = std::max(ReadNumber(0), 0);
        }
        if (pattern.compare(at, 3, "I64") == 0)
            at += 3;
        while (Here() == 'l' || Here() == 'h')
            ++at;
        place.kind = Here();
        if (!place.kind || !std::strchr("sdiuxXo", place.kind))
            throw Error(2787, "Invalid format specification: '" + pattern.substr(start, 10) + "'.");
        ++at;
        return place;
    }

    int ReadNumber(int missing)
    {
        if (Here() == '*') {
            ++at;
            return next < arguments.size() ? static_cast<int>(arguments[next++].Int64()) : missing;
        }
        int result = missing;
        for (; Here() >= '0' && Here() <= '9'; ++at)
            result = std::min(std::max(result, 0) * 10 + (Here() - '0'), 4000);
        return result;
    }

    std::string Fill(const Place &place)
    {
        const Value argument = Argument();
        std::string piece = "(null)";
        if (!argument.IsNull()) {
            if ((place.kind != 's') != argument.GetType().IsInteger())
                throw Error(2786, "The data type of substitution parameter " + std::to_string(next) +
                                      " does not match the expected type of the format specification.");
            piece = place.kind == 's' ? std::string(argument.Bytes()) : Written(place, argument.Int64());
            if (place.kind == 's' && place.precision >= 0)
                piece.resize(std::min(piece.size(), static_cast<std::size_t>(place.precision)));
        }
        if (place.width <= static_cast<int>(piece.size()))
            return piece;
        const std::string blanks(static_cast<std::size_t>(place.width) - piece.size(), ' ');
        return place.Has('-') ? piece + blanks : blanks + piece;
    }

    const std::string &pattern;
    const std::span<const Value> arguments;
    std::size_t at = 0, next = 0;
};

} // namespace

void Executor::Print(const ValuesStatement &statement)
{
    const auto plan = PlanOf(statement);
    const Value value = Evaluate(*plan)[0];
    std::string text = value.IsNull() ? "" : value.ToString();
    if (text.size() > 8000)
        text.resize(8000);
    ErrorState message = StateOf(Error(0, text, 0, 1), statement.line);
    ShowMessage(message);
}

void Executor::RaisError(const ValuesStatement &statement)
{
    const auto plan = PlanOf(statement);
    const std::vector<Value> values = Evaluate(*plan);
    const auto has = [&](std::string_view option) {
        return std::find(statement.options.begin(), statement.options.end(), option) != statement.options.end();
    };
    const bool isOld = has("OLD");
    int severity = 16, state = 1;
    std::span<const Value> arguments;
    if (!isOld) {
        severity = values[1].IsNull() ? 0 : static_cast<int>(values[1].Int64());
        state = values[2].IsNull() ? 1 : static_cast<int>(std::clamp<std::int64_t>(values[2].Int64(), 0, 255));
        arguments = std::span(values).subspan(3);
    }
    ErrorState error = StateOf(Error(50000, "", severity, state), statement.line);
    if (values[0].GetType().IsInteger() && !values[0].IsNull()) {
        const auto number = static_cast<int>(values[0].Int64());
        if (number < 13000 || (number == 50000 && !isOld))
            throw Error(2732,
                        "Error number " + std::to_string(number) +
                            " is invalid. The number must be from 13000 through 2147483647 and it cannot be 50000.");
        error.number = number;
        if (isOld && values.size() > 1) {
            error.message = values[1].ToString();
        } else {
            const auto message = connection.GetServer().FindMessage(number);
            if (!message)
                throw Error(
                    18054,
                    "Error " + std::to_string(number) + ", severity " + std::to_string(severity) + ", state " +
                        std::to_string(state) +
                        " was raised, but no message with that error number was found in sys.messages. If error is larger than 50000, make sure the user-defined message is added using sp_addmessage.",
                    16);
            if (severity < 0)
                severity = message->severity;
            error.message = Formatter(message->text, arguments).Text();
        }
    } else {
        error.message = values[0].IsNull() ? "" : Formatter(values[0].ToString(), arguments).Text();
    }
    error.severity = std::max(severity, 0);
    if (error.severity > 18 && !connection.GetLogin().IsIn("sysadmin"))
        throw Error(
            2754,
            "Error severity levels greater than 18 can only be specified by members of the sysadmin role, using the WITH LOG option.");
    if (error.severity >= 19 && !has("LOG"))
        throw Error(
            2754,
            "Error severity levels greater than 18 can only be specified by members of the sysadmin role, using the WITH LOG option.");
    rowCount = 0;
    if (error.severity <= 10) {
        ShowMessage(error);
        errorNumber = has("SETERROR") ? error.number : 0;
        return;
    }
    // It neither ends the batch nor the transaction, whatever XACT_ABORT says.
    Raise(std::move(error), severity >= 20, false);
}

void Executor::Throw(const ValuesStatement &statement)
{
    ErrorState error;
    if (statement.values.empty()) {
        if (handled.empty())
            throw LocatedError(
                statement.line, 10704,
                "To rethrow an error, a THROW statement must be used inside a CATCH block. Insert the THROW statement inside a CATCH block, or add error parameters to the THROW statement.");
        error = handled.back();
    } else {
        const auto plan = PlanOf(statement);
        const std::vector<Value> values = Evaluate(*plan);
        const std::int64_t number =
            values[0].IsNull() ? 0 : Convert(values[0], TypeId::BigInt, connection.GetSettings()).Int64();
        if (number < 50000 || number > 2147483647)
            throw Error(
                35100,
                "Error number " + std::to_string(number) +
                    " in the THROW statement is outside the valid range. Specify an error number in the valid range of 50000 to 2147483647.");
        const std::int64_t state =
            values[2].IsNull() ? 0 : Convert(values[2], TypeId::BigInt, connection.GetSettings()).Int64();
        error = StateOf(Error(static_cast<int>(number), values[1].IsNull() ? "" : values[1].ToString(), 16,
                              static_cast<int>(state)),
                        statement.line);
    }
    rowCount = 0;
    Raise(std::move(error), true, options.xactAbort);
}

void Executor::WaitFor(const ValuesStatement &statement)
{
    const auto plan = PlanOf(statement);
    const Value value = Evaluate(*plan)[0];
    Settings &settings = connection.GetSettings();
    if (value.IsNull())
        return;
    const Value time = Convert(value, Type::Seconds(TypeId::Time), settings);
    constexpr std::int64_t day = 864000000000;
    std::int64_t wait = time.Int64();
    if (statement.options[0] == "TIME") {
        settings.TakeTime();
        wait = (wait - settings.now % day + day) % day;
    }
    using namespace std::chrono;
    const auto end = steady_clock::now() + nanoseconds(wait * 100);
    while (steady_clock::now() < end) {
        if (connection.IsCancelled())
            throw connection.ErrorOf(SQLITE_INTERRUPT);
        std::this_thread::sleep_for(std::min<steady_clock::duration>(milliseconds(20), end - steady_clock::now()));
    }
}

// ---------------------------------------------------------------- refused rows

Error Executor::ErrorOf(int code, const Plan *plan)
{
    if (pending)
        std::rethrow_exception(std::exchange(pending, nullptr));
    if ((code & 0xff) == SQLITE_CONSTRAINT && !connection.GetSettings().error)
        return ConstraintError(code, sqlite3_errmsg(connection.Handle()), plan);
    return connection.ErrorOf(code);
}

Error Executor::ConstraintError(int code, const std::string &text, const Plan *plan)
{
    const std::string what = text.substr(text.find(": ") == text.npos ? text.size() : text.find(": ") + 2);
    const TablePtr table = plan ? plan->target : nullptr;
    const std::string verb = !plan                                                                           ? "INSERT"
                             : plan->main.sql.starts_with("INSERT")                                          ? "INSERT"
                             : plan->main.sql.starts_with("DELETE") || plan->write.sql.starts_with("DELETE") ? "DELETE"
                                                                                                             : "UPDATE";
    if (!table)
        return Error(547, "A constraint refused the change: " + text + ".", 16, 0);
    const std::string database = table->temporary ? "tempdb" : table->database;
    const std::string object = table->schema + "." + table->name;
    if (code == SQLITE_CONSTRAINT_NOTNULL) {
        std::string column = what.substr(what.rfind('.') + 1);
        for (const Column &candidate : table->columns)
            if (what == table->stored + "." + candidate.stored)
                column = candidate.name;
        return Error(515,
                     "Cannot insert the value NULL into column '" + column + "', table '" + database + "." + object +
                         "'; column does not allow nulls. " + verb + " fails.",
                     16, 2);
    }
    if (code == SQLITE_CONSTRAINT_UNIQUE || code == SQLITE_CONSTRAINT_PRIMARYKEY) {
        for (const Index &index : table->indexes) {
            std::string columns;
            for (const IndexColumn &column : index.columns)
                columns += (columns.empty() ? "" : ", ") + table->stored + "." + table->Find(column.name)->stored;
            if (what != columns && !what.starts_with("index '" + table->stored + "." + index.name + ":"))
                continue;
            brokenIndex = index.name;
            if (index.kind == Index::Kind::Index)
                return Error(2601,
                             "Cannot insert duplicate key row in object '" + object + "' with unique index '" +
                                 index.name + "'.",
                             14);
            return Error(2627,
                         "Violation of " + std::string(index.kind == Index::Kind::PrimaryKey ? "PRIMARY" : "UNIQUE") +
                             " KEY constraint '" + index.name + "'. Cannot insert duplicate key in object '" + object +
                             "'.",
                         14);
        }
        return Error(2627, "Cannot insert duplicate key in object '" + object + "'.", 14);
    }
    if (code == SQLITE_CONSTRAINT_CHECK)
        return Error(547,
                     "The " + verb + " statement conflicted with the CHECK constraint \"" + what +
                         "\". The conflict occurred in database \"" + database + "\", table \"" + object + "\".",
                     16, 0);
    if (code == SQLITE_CONSTRAINT_FOREIGNKEY)
        return Error(547, "The " + verb + " statement conflicted with the " + BrokenKey(*plan, verb), 16, 0);
    return Error(8101, "The row was refused: " + text + ".");
}

Error Executor::WithDuplicate(const Error &error, const Table &table,
                              const std::function<Value(const Column &)> &valueOf)
{
    std::string values;
    for (const Index &index : table.indexes)
        if (index.name == brokenIndex)
            for (const IndexColumn &part : index.columns) {
                const Value value = valueOf(*table.Find(part.name));
                values += (values.empty() ? "" : ", ") + (value.IsNull() ? "<NULL>" : value.ToString());
            }
    Error told = error;
    if (!values.empty())
        told.text += " The duplicate key value is (" + values + ").";
    return told;
}

// Reads the rows that should have gone in, and finds the first whose key is there already.
Error Executor::WithDuplicate(const Error &error, const InsertStatement &statement)
{
    try {
        Binder binder(*this, options.dialect);
        binder.onlyRows = true;
        const std::unique_ptr<Plan> rows = binder.Insert(statement);
        const Table &table = *rows->target;
        std::vector<const Column *> columns;
        for (const Column &column : table.columns)
            if (!column.IsComputed())
                columns.push_back(&column);
        std::string condition;
        std::vector<std::size_t> places;
        for (const Index &index : table.indexes)
            if (index.name == brokenIndex)
                for (const IndexColumn &part : index.columns) {
                    const Column *column = table.Find(part.name);
                    places.push_back(
                        static_cast<std::size_t>(std::find(columns.begin(), columns.end(), column) - columns.begin()));
                    condition += (condition.empty() ? "" : " AND ") + Quoted(column->stored) + " IS ?" +
                                 std::to_string(places.size());
                }
        Sentence present;
        present.sql = "SELECT 1 FROM " + table.location + " WHERE " + condition;
        std::vector<std::vector<Value>> seen;
        Running reading(*this, rows->main, nullptr);
        while (reading.Step()) {
            std::vector<Value> key;
            for (const std::size_t place : places)
                key.push_back(Value::Column(reading.Statement(), static_cast<int>(place + 1), columns[place]->type));
            const bool isRepeated = std::any_of(seen.begin(), seen.end(), [&](const std::vector<Value> &other) {
                for (std::size_t i = 0; i < key.size(); ++i)
                    if (key[i].IsNull() != other[i].IsNull() || (!key[i].IsNull() && Compare(key[i], other[i]) != 0))
                        return false;
                return true;
            });
            Running looking(*this, present, nullptr, key);
            if (!isRepeated && !looking.Step()) {
                if (seen.size() < 1000)
                    seen.push_back(std::move(key));
                continue;
            }
            return WithDuplicate(error, table, [&](const Column &column) {
                for (std::size_t i = 0; i < places.size(); ++i)
                    if (columns[places[i]] == &column)
                        return key[i];
                return Value();
            });
        }
    } catch (const Error &) { // the key is a courtesy
    }
    return error;
}

// A foreign key that a change may have broken, with the tables at its ends.
struct Executor::KeyAtRisk {
    ForeignKey key;
    TablePtr child, parent;
};

std::vector<Executor::KeyAtRisk> Executor::KeysAtRisk(const Plan &plan, const std::string &verb)
{
    const Table &table = *plan.target;
    std::vector<KeyAtRisk> keys;
    if (verb != "DELETE")
        for (const ForeignKey &key : table.foreignKeys)
            keys.push_back({key, plan.target,
                            std::dynamic_pointer_cast<const Table>(catalog.Find(table.database, key.otherTable))});
    // Keys that cascade are not broken themselves, but may take along what others refer to.
    const auto follows = [&](const ForeignKey &key) {
        return (verb == "DELETE" ? key.onDelete : key.onUpdate) != ForeignKeyDef::Action::None;
    };
    std::vector<TablePtr> parents;
    if (verb != "INSERT")
        parents.push_back(plan.target);
    for (std::size_t i = 0; i < parents.size(); ++i) {
        const TablePtr parent = parents[i];
        Sql children(connection.Handle(), "SELECT DISTINCT object FROM " + connection.Schema(table.database) +
                                              "\"sys$foreignKeys\" WHERE otherObject = ?1");
        children.With(parent->id);
        while (children.Row()) {
            const auto child =
                std::dynamic_pointer_cast<const Table>(catalog.Find(table.database, static_cast<int>(children.Int(0))));
            for (const ForeignKey &key : child->foreignKeys) {
                if (key.otherTable != parent->id)
                    continue;
                if (!follows(key))
                    keys.push_back({key, child, parent});
                else if (std::find(parents.begin(), parents.end(), child) == parents.end())
                    parents.push_back(child);
            }
        }
    }
    return keys;
}

// Whether a row of the child refers to one that the parent hasn't.
bool Executor::IsBroken(const KeyAtRisk &key)
{
    std::string given, same;
    for (std::size_t i = 0; i < key.key.columns.size(); ++i) {
        const std::string column = "c." + Quoted(key.child->Find(key.key.columns[i])->stored);
        given += column + " IS NOT NULL AND ";
        same += (i ? " AND p." : "p.") + Quoted(key.parent->Find(key.key.otherColumns[i])->stored) + " = " + column;
    }
    Sql orphan(connection.Handle(), "SELECT 1 FROM " + key.child->location + " AS c WHERE " + given +
                                        "NOT EXISTS (SELECT 1 FROM " + key.parent->location + " AS p WHERE " + same +
                                        ") LIMIT 1");
    return orphan.Row();
}

// SQLite does not say which key is broken: every key that this change could break is tried on the rows as they would
// be.
std::string Executor::BrokenKey(const Plan &plan, const std::string &verb)
{
    const std::vector<KeyAtRisk> keys = KeysAtRisk(plan, verb);
    const auto told = [&](const KeyAtRisk &key) {
        const bool own = key.child == plan.target && (key.parent != plan.target || verb != "DELETE");
        const Table &other = own ? *key.parent : *key.child;
        const auto &columns = own ? key.key.otherColumns : key.key.columns;
        const bool isSame = other.id == plan.target->id;
        return std::string(own ? (isSame ? "FOREIGN KEY SAME TABLE" : "FOREIGN KEY")
                               : (isSame ? "SAME TABLE REFERENCE" : "REFERENCE")) +
               " constraint \"" + key.key.name + "\". The conflict occurred in database \"" + plan.target->database +
               "\", table \"" + other.schema + "." + other.name + "\"" +
               (columns.size() == 1 ? ", column '" + columns[0] + "'." : ".");
    };
    if (keys.empty())
        return "REFERENCE constraint \"?\".";
    if (keys.size() == 1)
        return told(keys[0]);
    const auto firstBroken = [&] {
        const auto broken = std::find_if(keys.begin(), keys.end(), [&](const KeyAtRisk &key) { return IsBroken(key); });
        return told(broken == keys.end() ? keys[0] : *broken);
    };
    sqlite3 *handle = connection.Handle();
    if (HasBrokenKeys(handle)) // the rows are there already
        return firstBroken();
    if (!plan.direct || sqlite3_exec(handle, "SAVEPOINT broken; PRAGMA defer_foreign_keys = ON", nullptr, nullptr,
                                     nullptr) != SQLITE_OK)
        return told(keys[0]);
    const AtEnd restore{[&] {
        sqlite3_exec(handle, "ROLLBACK TO broken; RELEASE broken; PRAGMA defer_foreign_keys = OFF", nullptr, nullptr,
                     nullptr);
    }};
    sqlite3_stmt *again = nullptr;
    if (sqlite3_prepare_v2(handle, plan.main.sql.c_str(), -1, &again, nullptr) == SQLITE_OK) {
        int number = 0;
        for (const PlanParameter &parameter : plan.main.parameters)
            (parameter.variable >= 0 ? frame->variables[static_cast<std::size_t>(parameter.variable)]
                                     : frame->literals[static_cast<std::size_t>(parameter.literal)])
                .Bind(again, ++number);
        while (sqlite3_step(again) == SQLITE_ROW) {
        }
        sqlite3_finalize(again);
    }
    return firstBroken();
}

} // namespace korvelsql
