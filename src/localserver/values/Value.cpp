#include "localserver/values/Value.h"

#include "localserver/values/Decimal.h"
#include "localserver/values/Error.h"
#include "localserver/values/Guid.h"
#include "localserver/values/Text.h"

#include <sqlite3.h>

#include <cmath>
#include <cstdio>
#include <cstring>

namespace korvelsql
{
namespace
{
constexpr size_t wideSize = 16;

std::string BigEndian(Int128 number, size_t size)
{
    std::string bytes(size, '\0');
    for (size_t i = size; i-- > 0; number >>= 8)
        bytes[i] = static_cast<char>(number & 0xFF);
    return bytes;
}

Int128 FromBigEndian(const unsigned char *bytes, size_t size)
{
    Int128 number = 0;
    for (size_t i = 0; i < size; i++)
        number = number << 8 | bytes[i];
    return number;
}

std::string WideBytes(Int128 number)
{
    std::string bytes = BigEndian(number, wideSize);
    bytes[0] = static_cast<char>(bytes[0] ^ 0x80);
    return bytes;
}

Int128 FromWideBytes(const unsigned char *bytes)
{
    unsigned char flipped[wideSize];
    std::memcpy(flipped, bytes, wideSize);
    flipped[0] ^= 0x80;
    return FromBigEndian(flipped, wideSize);
}

// What a datetimeoffset is in SQLite: UTC in 8 bytes, the offset in 2.
std::string OffsetBytes(Int128 number)
{
    std::string bytes = BigEndian(number >> 12, 8) + BigEndian(number & 0xFFF, 2);
    bytes[0] = static_cast<char>(bytes[0] ^ 0x80);
    return bytes;
}

Int128 FromOffsetBytes(const unsigned char *bytes)
{
    const Int128 utc = FromBigEndian(bytes, 8) ^ (Int128{1} << 63);
    return utc << 12 | FromBigEndian(bytes + 8, 2);
}

std::string StoredBytes(const Value &value)
{
    const Type &type = value.GetType();
    if (type.id == TypeId::Decimal)
        return WideBytes(value.Number());
    if (type.id == TypeId::DateTimeOffset)
        return OffsetBytes(value.Number());
    if (type.id == TypeId::UniqueIdentifier)
        return GuidToStored(value.Bytes());
    return value.Bytes();
}

std::string Hex(std::string_view bytes)
{
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string text;
    text.reserve(bytes.size() * 2);
    for (const char byte : bytes) {
        text += digits[static_cast<uint8_t>(byte) >> 4];
        text += digits[static_cast<uint8_t>(byte) & 15];
    }
    return text;
}

} // namespace

Value Value::Number(const Type &type, Int128 number)
{
    Value value(type);
    value.isNull = false;
    value.number = number;
    return value;
}

Value Value::Float(double number, const Type &type)
{
    Value value(type);
    value.isNull = false;
    value.real = type.id == TypeId::Real ? static_cast<double>(static_cast<float>(number)) : number;
    return value;
}

Value Value::Bytes(const Type &type, std::string bytes)
{
    Value value(type);
    value.isNull = false;
    value.bytes = std::move(bytes);
    return value;
}

Value Value::Text(std::string text)
{
    const auto length = static_cast<int32_t>(CharacterCount(text));
    return Bytes(Type(TypeId::VarChar, length > 8000 ? Type::max : std::max(length, 1)), std::move(text));
}

Value Value::From(sqlite3_value *stored, const Type &type)
{
    const int kept = sqlite3_value_type(stored);
    if (kept == SQLITE_NULL)
        return Value(type);
    const Storage storage = type.StoredAs();
    if (storage == Storage::Text || storage == Storage::Blob) {
        const auto *data = static_cast<const unsigned char *>(storage == Storage::Text ? sqlite3_value_text(stored)
                                                                                       : sqlite3_value_blob(stored));
        const auto size = static_cast<size_t>(sqlite3_value_bytes(stored));
        if (type.id == TypeId::DateTimeOffset)
            return size == 10 ? Number(type, FromOffsetBytes(data)) : Value(type);
        std::string bytes(reinterpret_cast<const char *>(data), data ? size : 0);
        return Bytes(type, type.id == TypeId::UniqueIdentifier ? GuidFromStored(bytes) : std::move(bytes));
    }
    if (storage == Storage::Real) {
        const double number = sqlite3_value_double(stored);
        if (!std::isfinite(number))
            throw Error(8115, "Arithmetic overflow error converting expression to data type float.", 16, 2);
        return Float(number, type);
    }
    if (kept == SQLITE_BLOB && sqlite3_value_bytes(stored) == static_cast<int>(wideSize))
        return Number(type, FromWideBytes(static_cast<const unsigned char *>(sqlite3_value_blob(stored))));
    // SQLite goes on with a float where 64 bits don't hold a sum.
    if (kept == SQLITE_FLOAT) {
        throw Error(8115,
                    "Arithmetic overflow error converting expression to data type " + std::string(type.Name()) + ".",
                    16, 2);
    }
    return Number(type, sqlite3_value_int64(stored));
}

Value Value::Column(sqlite3_stmt *statement, int column, const Type &type)
{
    return From(sqlite3_column_value(statement, column), type);
}

void Value::Bind(sqlite3_stmt *statement, int parameter) const
{
    if (isNull) {
        sqlite3_bind_null(statement, parameter);
        return;
    }
    switch (type.StoredAs()) {
    case Storage::Integer:
        sqlite3_bind_int64(statement, parameter, Int64());
        break;
    case Storage::Real:
        sqlite3_bind_double(statement, parameter, real);
        break;
    case Storage::Text:
        sqlite3_bind_text64(statement, parameter, bytes.data(), bytes.size(), SQLITE_STATIC, SQLITE_UTF8);
        break;
    default:
        if (type.IsBinary()) {
            // A null pointer would mean NULL, not an empty binary.
            sqlite3_bind_blob64(statement, parameter, bytes.empty() ? "" : bytes.data(), bytes.size(), SQLITE_STATIC);
        } else {
            const std::string stored = StoredBytes(*this);
            sqlite3_bind_blob64(statement, parameter, stored.data(), stored.size(), SQLITE_TRANSIENT);
        }
    }
}

void Value::Result(sqlite3_context *context) const
{
    if (isNull) {
        sqlite3_result_null(context);
        return;
    }
    switch (type.StoredAs()) {
    case Storage::Integer:
        sqlite3_result_int64(context, Int64());
        break;
    case Storage::Real:
        sqlite3_result_double(context, real);
        break;
    case Storage::Text:
        sqlite3_result_text64(context, bytes.data(), bytes.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
        break;
    default: {
        const std::string stored = StoredBytes(*this);
        sqlite3_result_blob64(context, stored.empty() ? "" : stored.data(), stored.size(), SQLITE_TRANSIENT);
    }
    }
}

std::string Value::Literal() const
{
    if (isNull)
        return "NULL";
    switch (type.StoredAs()) {
    case Storage::Integer:
        return number < 0 ? "(" + std::to_string(Int64()) + ")" : std::to_string(Int64());
    case Storage::Real: {
        std::string literal = DoubleText(real, DoubleForm::Short, 17);
        if (!std::isfinite(real))
            literal = real < 0 ? "-9e999" : "9e999";
        else if (literal.find_first_of(".e") == std::string::npos)
            literal += ".0";
        return real < 0 ? "(" + literal + ")" : literal;
    }
    case Storage::Text: {
        if (bytes.find('\0') != std::string::npos)
            return "CAST(x'" + Hex(bytes) + "' AS TEXT)";
        std::string literal = "'";
        for (const char c : bytes) {
            literal += c;
            if (c == '\'')
                literal += c;
        }
        return literal + "'";
    }
    default:
        return "x'" + Hex(StoredBytes(*this)) + "'";
    }
}

int Compare(const Value &a, const Value &b)
{
    const auto sign = [](auto left, auto right) { return left < right ? -1 : right < left; };
    switch (a.GetType().StoredAs()) {
    case Storage::Text:
        return CompareTexts(a.Bytes(), b.Bytes());
    case Storage::Real:
        return sign(a.Float(), b.Float());
    case Storage::Blob:
        if (a.GetType().id != TypeId::DateTimeOffset)
            return sign(StoredBytes(a), StoredBytes(b));
        return sign(a.Number() >> 12, b.Number() >> 12);
    default:
        return sign(a.Number(), b.Number());
    }
}

} // namespace korvelsql
