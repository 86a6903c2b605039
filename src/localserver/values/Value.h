#pragma once

#include "localserver/values/Type.h"

#include <string>
#include <string_view>

struct sqlite3;
struct sqlite3_context;
struct sqlite3_stmt;
struct sqlite3_value;

namespace korvelsql
{
struct Settings;
__extension__ typedef __int128 Int128;

// One value with its SQL Server type, or NULL. Texts are UTF-8; char and binary are kept at their full length.
class Value
{
public:
    Value() = default;                               // NULL without a type
    explicit Value(const Type &type) : type(type) {} // NULL of a type
    // Exact numbers scaled as in SQLite (money in ten-thousandths), dates in their units.
    static Value Number(const Type &type, Int128 number);
    static Value Int(int64_t number) { return Number(TypeId::Int, number); }
    static Value Float(double number, const Type &type = TypeId::Float);
    static Value Bytes(const Type &type, std::string bytes); // texts and binaries
    static Value Text(std::string text);                     // a varchar of just this length

    const Type &GetType() const { return type; }
    bool IsNull() const { return isNull; }
    Int128 Number() const { return number; }
    int64_t Int64() const { return static_cast<int64_t>(number); }
    double Float() const { return real; }
    const std::string &Bytes() const { return bytes; }

    // From and to SQLite in the representation of README.md.
    static Value From(sqlite3_value *stored, const Type &type);
    static Value Column(sqlite3_stmt *statement, int column, const Type &type);
    void Bind(sqlite3_stmt *statement, int parameter) const; // parameters count from 1; the text must live until reset
    void Result(sqlite3_context *context) const;
    std::string Literal() const; // as SQL text for SQLite

    // As text without a style: what PRINT, CAST(x AS varchar) and messages show.
    std::string ToString() const;

private:
    Type type;
    bool isNull = true;
    Int128 number = 0;
    double real = 0;
    std::string bytes;
};

// CAST, CONVERT and every implicit conversion. Throws Error: 245, 8114, 8115, 220, 241, 242, 235 ...; with the settings
// that ask for it an overflow gives NULL. Whether a conversion is allowed at all is CheckConversion's matter
// (Functions.h).
Value Convert(const Value &value, const Type &to, Settings &settings, std::optional<int> style = {});

// -1, 0, 1 for two values of one type, neither NULL; texts by the collation.
int Compare(const Value &a, const Value &b);

} // namespace korvelsql
