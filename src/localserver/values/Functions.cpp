#include "localserver/values/Functions.h"

#include "localserver/values/SqliteFunction.h"
#include "localserver/values/Text.h"

#include <algorithm>
#include <array>
#include <unordered_map>

namespace korvelsql
{
namespace
{
const FunctionRow *RowNamed(std::string_view name)
{
    static const auto rows = [] {
        std::unordered_map<std::string, const FunctionRow *> byName;
        for (const auto table : {TextFunctions(), MathFunctions(), DateFunctions(), OtherFunctions()}) {
            for (const FunctionRow &row : table)
                byName.emplace(row.name, &row);
        }
        return byName;
    }();
    const auto found = rows.find(Lower(name));
    return found == rows.end() ? nullptr : found->second;
}

} // namespace

void Fail(sqlite3_context *context, const Error &error)
{
    SettingsOf(context).error = error;
    sqlite3_result_error(context, error.text.c_str(), static_cast<int>(error.text.size()));
}

void ResultOverflow(sqlite3_context *context, std::string_view type)
{
    Settings &settings = SettingsOf(context);
    if (!settings.OverflowIsNull())
        throw Error(8115, "Arithmetic overflow error converting expression to data type " + std::string(type) + ".", 16,
                    2);
    settings.overflowed = true;
    sqlite3_result_null(context);
}

int64_t IntegerOf(sqlite3_value *value)
{
    if (sqlite3_value_type(value) == SQLITE_FLOAT)
        throw Error(8115, "Arithmetic overflow error converting expression to data type bigint.", 16, 2);
    return sqlite3_value_int64(value);
}

std::string Renumbered(std::string sql, size_t n)
{
    for (size_t at = 0; (at = sql.find("$1", at)) != std::string::npos; at++)
        sql.replace(at, 2, "$" + std::to_string(n));
    return sql;
}

std::string Brought(Operands operands, size_t n, const Type &type)
{
    return Renumbered(BindConversion(operands[n], type, Conversion::Implicit).sql, n + 1);
}

std::string Call(std::string_view name, const CallArguments &arguments)
{
    return std::string(name) + "(" + arguments.list + ")";
}

std::string Code(const Type &type)
{
    return std::to_string(type.Code());
}

void RefuseArgument(const Operand &operand, size_t n, std::string_view function)
{
    throw Error(8116, "Argument data type " + (operand.type.IsNull() ? "NULL" : std::string(operand.type.Name())) +
                          " is invalid for argument " + std::to_string(n) + " of " + std::string(function) +
                          " function.");
}

bool IsBuiltIn(std::string_view name)
{
    return RowNamed(name) != nullptr;
}

Computation BindFunction(std::string_view name, std::span<const Operand> operands, const Settings &settings)
{
    const FunctionRow *row = RowNamed(name);
    if (!row)
        throw Error(195, "'" + std::string(name) + "' is not a recognized built-in function name.", 15, 10);
    const auto count = static_cast<int>(operands.size());
    if (count < row->fewest || (row->most >= 0 && count > row->most)) {
        if (row->fewest == row->most) {
            throw Error(174,
                        "The " + std::string(row->name) + " function requires " + std::to_string(row->fewest) +
                            " argument(s).",
                        15);
        }
        throw Error(189,
                    "The " + std::string(row->name) + " function requires " + std::to_string(row->fewest) + " to " +
                        std::to_string(row->most) + " arguments.",
                    15);
    }
    return row->bind(row->name, operands, settings);
}

void RegisterValues(sqlite3 *db, Settings &settings)
{
    Registrar to(db, settings);
    RegisterOperators(to);
    RegisterTextFunctions(to);
    RegisterMathFunctions(to);
    RegisterDateFunctions(to);
    RegisterOtherFunctions(to);
    RegisterAggregates(to);
}

} // namespace korvelsql
