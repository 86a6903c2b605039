// SET options.
#include "localserver/language/Executor.h"
#include "localserver/server/Connection.h"

#include <algorithm>

namespace korvelsql
{
void Executor::ApplyOptions()
{
    Settings &settings = connection.GetSettings();
    settings.ansiWarnings = options.ansiWarnings;
    settings.arithAbort = options.arithAbort;
    settings.concatNullYieldsNull = options.concatNullYieldsNull;
    settings.dateFirst = options.dateFirst;
    settings.dateOrder = options.dateOrder;
}

void Executor::SetOption(const SetOptionStatement &statement)
{
    const Expr &expr = *statement.value;
    Value value = expr.value;
    if (expr.kind != ExprKind::Literal) {
        Binder binder(*this, options.dialect);
        const auto plan = binder.Values({&expr}, {Type()});
        value = Evaluate(*plan)[0];
    }
    for (const std::string &option : statement.options)
        SetOptionNamed(option, value, statement);
    ApplyOptions();
}

void Executor::SetOptionNamed(const std::string &option, const Value &value, const SetOptionStatement &statement)
{
    const std::string word = value.IsNull() ? "" : UpperCase(value.ToString());
    const auto flag = [&] {
        if (word != "ON" && word != "OFF")
            throw LocatedError(statement.line, 102, "Incorrect syntax near '" + word + "'.");
        return word == "ON";
    };
    const auto number = [&] {
        return value.IsNull() ? 0 : Convert(value, TypeId::BigInt, connection.GetSettings()).Int64();
    };

    static constexpr std::pair<std::string_view, bool Options::*> flags[] = {
        {"ANSI_WARNINGS", &Options::ansiWarnings},
        {"ARITHABORT", &Options::arithAbort},
        {"CONCAT_NULL_YIELDS_NULL", &Options::concatNullYieldsNull},
        {"NOCOUNT", &Options::noCount},
        {"XACT_ABORT", &Options::xactAbort},
        {"IMPLICIT_TRANSACTIONS", &Options::implicitTransactions},
        {"NOEXEC", &Options::noExec},
        {"FMTONLY", &Options::formatOnly},
        {"PARSEONLY", &Options::noExec},
        {"SHOWPLAN_TEXT", &Options::showPlan}};
    static constexpr std::pair<std::string_view, bool Dialect::*> dialects[] = {
        {"ANSI_NULLS", &Dialect::ansiNulls},
        {"QUOTED_IDENTIFIER", &Dialect::quotedIdentifier},
        {"ANSI_PADDING", &Dialect::ansiPadding}};
    static constexpr std::string_view ignored[] = {
        "TRANSACTION", // every level is at least what was asked for: readers see what is committed, writers are alone
        "ANSI_NULL_DFLT_ON",
        "ANSI_NULL_DFLT_OFF",
        "ARITHIGNORE",
        "NUMERIC_ROUNDABORT",
        "CURSOR_CLOSE_ON_COMMIT",
        "DEADLOCK_PRIORITY",
        "TEXTSIZE",
        "QUERY_GOVERNOR_COST_LIMIT",
        "STATISTICS IO",
        "STATISTICS TIME",
        "STATISTICS PROFILE",
        "FORCEPLAN",
        "REMOTE_PROC_TRANSACTIONS"};
    for (const auto &[name, member] : flags)
        if (option == name) {
            options.*member = flag();
            if (member == &Options::ansiWarnings && options.ansiWarnings)
                options.arithAbort = true; // implied from SQL Server 2005 on
            return;
        }
    for (const auto &[name, member] : dialects)
        if (option == name) {
            options.dialect.*member = flag();
            return;
        }
    if (option == "ANSI_DEFAULTS") {
        const bool on = flag();
        options.dialect.ansiNulls = options.dialect.quotedIdentifier = options.dialect.ansiPadding =
            options.ansiWarnings = options.implicitTransactions = on;
    } else if (option == "ROWCOUNT") {
        options.dialect.rowCount = number();
    } else if (option == "DATEFIRST") {
        const std::int64_t day = number();
        if (day < 1 || day > 7)
            throw Error(2744, std::to_string(day) + " is not a valid first day of the week.");
        options.dateFirst = static_cast<int>(day);
    } else if (option == "DATEFORMAT") {
        if (word.size() != 3 || word.find('D') == word.npos || word.find('M') == word.npos ||
            word.find('Y') == word.npos)
            throw Error(2741, "SET DATEFORMAT date order '" + word + "' is invalid.");
        for (std::size_t i = 0; i < 3; ++i)
            options.dateOrder[i] = static_cast<char>(word[i] + 32);
    } else if (option == "LOCK_TIMEOUT") {
        connection.SetLockTimeout(static_cast<int>(number()));
    } else if (option == "IDENTITY_INSERT") {
        SetIdentityInsert(statement.table, flag());
    } else if (option == "LANGUAGE") {
        if (word != "US_ENGLISH" && word != "ENGLISH")
            throw Error(2740, "SET LANGUAGE failed because '" + word +
                                  "' is not an official language name or a language alias on this SQL Server.");
    } else if (std::find(std::begin(ignored), std::end(ignored), option) == std::end(ignored)) {
        throw LocatedError(statement.line, 195, "'" + option + "' is not a recognized SET option.");
    }
}

void Executor::SetIdentityInsert(const ObjectName &name, bool on)
{
    const std::string database = name.database.empty() ? CurrentDatabase() : name.database;
    const TablePtr table = name.IsTemporary()
                               ? FindTemporary(name.name)
                               : std::dynamic_pointer_cast<const Table>(catalog.Find(database, name.schema, name.name));
    if (!table)
        throw Error(1088,
                    "Cannot find the object \"" + name.name +
                        "\" because it does not exist or you do not have permissions.",
                    16, 11);
    if (!table->Identity())
        throw Error(8106,
                    "Table '" + name.name + "' does not have the identity property. Cannot perform SET operation.");
    if (!table->temporary)
        Permit(database, table->Guarded(), "ALTER");
    const std::string key = LowerCase(table->database) + "." + std::to_string(table->id);
    if (on) {
        if (!identityInsert.empty() && identityInsert != key)
            throw Error(8107,
                        "IDENTITY_INSERT is already ON for another table. Cannot perform SET operation for table '" +
                            name.name + "'.");
        identityInsert = key;
    } else if (identityInsert == key) {
        identityInsert.clear();
    }
}

bool Executor::IdentityInsert(const Table &table)
{
    return !identityInsert.empty() && identityInsert == LowerCase(table.database) + "." + std::to_string(table.id);
}

} // namespace korvelsql
