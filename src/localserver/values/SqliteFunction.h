#pragma once

#include "localserver/values/Functions.h"
#include "localserver/values/Settings.h"

#include <sqlite3.h>

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>

namespace korvelsql
{
// What our functions inside SQLite share: reading their arguments, and carrying an Error out through SQLite.

using SqliteBody = void (*)(sqlite3_context *, int, sqlite3_value **);

inline Settings &SettingsOf(sqlite3_context *context)
{
    return *static_cast<Settings *>(sqlite3_user_data(context));
}

void Fail(sqlite3_context *context, const Error &error);

template <SqliteBody Body> void Guarded(sqlite3_context *context, int count, sqlite3_value **values)
{
    try {
        Body(context, count, values);
    } catch (const Error &error) {
        Fail(context, error);
    } catch (const std::bad_alloc &) {
        sqlite3_result_error_nomem(context);
    }
}

inline bool IsNull(sqlite3_value *value)
{
    return sqlite3_value_type(value) == SQLITE_NULL;
}

inline bool AnyNull(sqlite3_value **values, int count)
{
    return std::any_of(values, values + count, IsNull);
}

inline std::string_view TextOf(sqlite3_value *value)
{
    const auto *text = reinterpret_cast<const char *>(sqlite3_value_text(value));
    return {text, static_cast<size_t>(sqlite3_value_bytes(value))};
}

// A whole number; SQLite's own arithmetic goes on with a float where 64 bits are too few.
int64_t IntegerOf(sqlite3_value *value);

inline void ResultText(sqlite3_context *context, std::string_view text)
{
    sqlite3_result_text64(context, text.empty() ? "" : text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
}

// NULL for a result that is too large, or the error, as the session's settings ask.
void ResultOverflow(sqlite3_context *context, std::string_view type);

class Registrar
{
public:
    Registrar(sqlite3 *db, Settings &settings) : db(db), settings(settings) {}
    template <SqliteBody Body> void Add(const char *name, int arguments, bool isConstant = true)
    {
        const int flags = SQLITE_UTF8 | SQLITE_INNOCUOUS | (isConstant ? SQLITE_DETERMINISTIC : 0);
        sqlite3_create_function_v2(db, name, arguments, flags, &settings, Guarded<Body>, nullptr, nullptr, nullptr);
    }
    sqlite3 *db;
    Settings &settings;
};

void RegisterOperators(Registrar &to);
void RegisterTextFunctions(Registrar &to);
void RegisterMathFunctions(Registrar &to);
void RegisterDateFunctions(Registrar &to);
void RegisterOtherFunctions(Registrar &to);
void RegisterAggregates(Registrar &to);

// ---- For the tables of functions ----

using Operands = std::span<const Operand>;

struct FunctionRow {
    std::string_view name;
    int fewest, most; // arguments; -1 for any number
    Computation (*bind)(std::string_view name, Operands operands, const Settings &settings);
};
std::span<const FunctionRow> TextFunctions();
std::span<const FunctionRow> MathFunctions();
std::span<const FunctionRow> DateFunctions();
std::span<const FunctionRow> OtherFunctions();

// "$1" in the operand's own SQL becomes "$n".
std::string Renumbered(std::string sql, size_t n);
// Operand n brought to a type, as SQL with "$n".
std::string Brought(Operands operands, size_t n, const Type &type);
// name(a, b ...) of pieces that are SQL already: Call("k_left", {"$1", "3"}).
struct CallArguments {
    template <class... Texts> CallArguments(const Texts &...texts) { (Add(texts), ...); }
    std::string list;

private:
    void Add(std::string_view text)
    {
        list += list.empty() ? "" : ",";
        list += text;
    }
};
std::string Call(std::string_view name, const CallArguments &arguments);
std::string Code(const Type &type);

// 8116: "Argument data type text is invalid for argument 1 of len function."
[[noreturn]] void RefuseArgument(const Operand &operand, size_t n, std::string_view function);

} // namespace korvelsql
