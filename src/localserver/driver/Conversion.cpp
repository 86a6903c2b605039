#include "localserver/driver/Conversion.h"

#include "localserver/driver/Strings.h"
#include "localserver/values/DateTime.h"
#include "localserver/values/Decimal.h"
#include "localserver/values/Guid.h"
#include "localserver/values/Text.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <ctime>
#include <limits>
#include <utility>

namespace korvelsql
{
namespace
{
int ScaleOf(const Type &type)
{
    return type.IsMoney() ? 4 : type.IsDecimal() ? type.scale : 0;
}

Value ValueOf(const Cell &cell, const Type &type)
{
    switch (cell.kind) {
    case Cell::Kind::Null:
        return Value(type);
    case Cell::Kind::Real:
        return Value::Float(cell.real, type);
    case Cell::Kind::Bytes:
        return Value::Bytes(type, std::string(cell.bytes));
    default:
        return Value::Number(type, cell.Number());
    }
}

template <class Number> std::string Shortest(Number number)
{
    char text[64];
    return {text, std::to_chars(text, text + sizeof text, number).ptr};
}

// ---------------------------------------------------------------- dates

struct Clock {
    int hour, minute, second;
    std::uint32_t nanoseconds;
};

// A datetime shows whole milliseconds, as it has no finer ones.
Clock ClockOf(std::int64_t ticks, const Type &type)
{
    if (type.id == TypeId::DateTime)
        ticks = (ticks + 5000) / 10000 * 10000;
    const std::int64_t seconds = ticks / ticksPerSecond;
    return {static_cast<int>(seconds / 3600), static_cast<int>(seconds / 60 % 60), static_cast<int>(seconds % 60),
            static_cast<std::uint32_t>(ticks % ticksPerSecond * 100)};
}

std::string DateText(const Cell &cell, const Type &type)
{
    const Moment moment = MomentOf(ValueOf(cell, type));
    const CivilDate date = DateOfDays(moment.day);
    const Clock clock = ClockOf(moment.ticks, type);
    char text[64];
    std::string result;
    if (type.id != TypeId::Time) {
        std::snprintf(text, sizeof text, "%04d-%02d-%02d", date.year, date.month, date.day);
        result = text;
    }
    if (type.id == TypeId::Date)
        return result;
    std::snprintf(text, sizeof text, "%s%02d:%02d:%02d", result.empty() ? "" : " ", clock.hour, clock.minute,
                  clock.second);
    result += text;
    const int places = type.id == TypeId::DateTime ? 3 : type.id == TypeId::SmallDateTime ? 0 : type.scale;
    if (places > 0) {
        std::snprintf(text, sizeof text, "%09u", clock.nanoseconds);
        result += '.' + std::string(text, static_cast<std::size_t>(places));
    }
    if (type.id == TypeId::DateTimeOffset) {
        const int offset = std::abs(moment.offset);
        std::snprintf(text, sizeof text, " %c%02d:%02d", moment.offset < 0 ? '-' : '+', offset / 60, offset % 60);
        result += text;
    }
    return result;
}

CivilDate Today()
{
    const std::time_t now = std::time(nullptr);
    std::tm parts{};
    localtime_r(&now, &parts);
    return {parts.tm_year + 1900, parts.tm_mon + 1, parts.tm_mday};
}

// ---------------------------------------------------------------- values as texts and numbers

std::string TextOf(const Cell &cell, const Type &type)
{
    if (type.id == TypeId::UniqueIdentifier)
        return GuidText(cell.bytes);
    if (type.IsBinary()) {
        std::string text;
        text.reserve(cell.bytes.size() * 2);
        for (const char byte : cell.bytes)
            for (const int digit : {static_cast<unsigned char>(byte) >> 4, byte & 15})
                text += "0123456789ABCDEF"[digit];
        return text;
    }
    if (type.id == TypeId::Real)
        return Shortest(static_cast<float>(cell.real));
    if (type.IsFloat())
        return Shortest(cell.real);
    if (type.IsDate())
        return DateText(cell, type);
    return DecimalText(cell.Number(), ScaleOf(type));
}

Failure NotConvertible()
{
    return {"07006", "Restricted data type attribute violation"};
}
Failure OutOfRange()
{
    return {"22003", "Numeric value out of range"};
}

// An exact number with its places, or a float.
struct Number {
    Int128 exact = 0;
    int scale = 0;
    bool isFloat = false;
    double real = 0;
    double AsDouble() const { return isFloat ? real : DecimalToDouble(exact, scale); }
};

Number NumberOf(const Cell &cell, const Type &type)
{
    if (type.IsFloat())
        return {.isFloat = true, .real = cell.real};
    if (type.IsExact())
        return {.exact = cell.Number(), .scale = ScaleOf(type)};
    if (!type.IsText())
        throw NotConvertible();
    if (const auto parsed = ParseDecimal(cell.bytes); parsed && !parsed->tooLong)
        return {.exact = parsed->number, .scale = parsed->scale};
    const auto real = ParseDouble(WithoutTrailingBlanks(WithoutLeadingBlanks(cell.bytes)));
    if (!real)
        throw Failure{"22018", "Invalid character value for cast specification"};
    return {.isFloat = true, .real = *real};
}

template <class Whole> void PutWhole(const Number &number, const Target &target, Diagnostics &diagnostics)
{
    Int128 whole = 0;
    bool isCut = false;
    if (number.isFloat) {
        if (!(std::abs(number.real) < 1e37))
            throw OutOfRange();
        whole = static_cast<Int128>(number.real);
        isCut = static_cast<double>(whole) != number.real;
    } else {
        const Int128 unit = PowerOfTen(number.scale);
        whole = number.exact / unit;
        isCut = number.exact % unit != 0;
    }
    if (whole < Int128(std::numeric_limits<Whole>::min()) || whole > Int128(std::numeric_limits<Whole>::max()))
        throw OutOfRange();
    const Whole result = static_cast<Whole>(whole);
    std::memcpy(target.data, &result, sizeof result);
    if (isCut)
        diagnostics.Warn("01S07", "Fractional truncation");
}

void PutNumeric(const Number &number, const Type &type, const Target &target, Diagnostics &diagnostics)
{
    const int scale = target.scale >= 0 ? target.scale : number.isFloat ? 0 : number.scale;
    const auto scaled = number.isFloat ? DoubleToDecimal(number.real, scale)
                                       : Rescale(number.exact, number.scale, scale, Rounding::Cut);
    if (!scaled)
        throw OutOfRange();
    SQL_NUMERIC_STRUCT result{};
    result.precision = static_cast<SQLCHAR>(type.IsDecimal() ? type.precision : type.IsMoney() ? 19 : maxDigits);
    result.scale = static_cast<SQLSCHAR>(scale);
    result.sign = *scaled >= 0;
    Int128 rest = Magnitude(*scaled);
    for (SQLCHAR &byte : result.val) {
        byte = static_cast<SQLCHAR>(rest & 0xFF);
        rest >>= 8;
    }
    std::memcpy(target.data, &result, sizeof result);
    if (!number.isFloat && scale < number.scale && number.exact % PowerOfTen(number.scale - scale) != 0)
        diagnostics.Warn("01S07", "Fractional truncation");
}

Value DateOf(const Cell &cell, const Type &type)
{
    if (type.IsDate())
        return ValueOf(cell, type);
    if (!type.IsText())
        throw NotConvertible();
    try {
        Settings settings;
        return Convert(Value::Bytes(TypeId::VarChar, std::string(cell.bytes)), Type::Seconds(TypeId::DateTime2),
                       settings);
    } catch (const Error &) {
        throw Failure{"22018", "Invalid character value for cast specification"};
    }
}

// ---------------------------------------------------------------- in pieces

// Hands out the next piece of a text or binary of `size` units at `start`, with room for a terminator when `ends` is 1.
template <class Unit>
SQLRETURN PutPiece(const Unit *start, std::size_t size, std::size_t ends, const Target &target, Progress &progress,
                   Diagnostics &diagnostics)
{
    if (progress.isDone)
        return SQL_NO_DATA;
    const std::size_t rest = size - progress.given;
    if (target.length)
        *target.length = static_cast<SQLLEN>(rest * sizeof(Unit));
    const std::size_t units = target.data && target.room > 0 ? static_cast<std::size_t>(target.room) / sizeof(Unit) : 0;
    const std::size_t piece = std::min(rest, units > ends ? units - ends : 0);
    if (piece > 0)
        std::memcpy(target.data, start + progress.given, piece * sizeof(Unit));
    if (units > 0 && ends)
        static_cast<Unit *>(target.data)[piece] = 0;
    progress.given += piece;
    if (piece < rest) {
        diagnostics.Warn("01004", "String data, right truncation");
        return SQL_SUCCESS_WITH_INFO;
    }
    progress.isDone = true;
    return SQL_SUCCESS;
}

template <class Struct> SQLRETURN PutStruct(const Struct &value, const Target &target)
{
    std::memcpy(target.data, &value, sizeof value);
    return SQL_SUCCESS;
}

} // namespace

SQLLEN FixedSize(SQLSMALLINT cType)
{
    switch (cType) {
    case SQL_C_BIT:
    case SQL_C_TINYINT:
    case SQL_C_STINYINT:
    case SQL_C_UTINYINT:
        return 1;
    case SQL_C_SHORT:
    case SQL_C_SSHORT:
    case SQL_C_USHORT:
        return 2;
    case SQL_C_LONG:
    case SQL_C_SLONG:
    case SQL_C_ULONG:
    case SQL_C_FLOAT:
        return 4;
    case SQL_C_SBIGINT:
    case SQL_C_UBIGINT:
    case SQL_C_DOUBLE:
        return 8;
    case SQL_C_NUMERIC:
        return sizeof(SQL_NUMERIC_STRUCT);
    case SQL_C_GUID:
        return sizeof(SQLGUID);
    case SQL_C_DATE:
    case SQL_C_TYPE_DATE:
        return sizeof(SQL_DATE_STRUCT);
    case SQL_C_TIME:
    case SQL_C_TYPE_TIME:
        return sizeof(SQL_TIME_STRUCT);
    case SQL_C_TIMESTAMP:
    case SQL_C_TYPE_TIMESTAMP:
        return sizeof(SQL_TIMESTAMP_STRUCT);
    default:
        return 0;
    }
}

SQLSMALLINT DefaultCType(int sqlType)
{
    switch (sqlType) {
    case SQL_WCHAR:
    case SQL_WVARCHAR:
    case SQL_WLONGVARCHAR:
        return SQL_C_WCHAR;
    case SQL_BIT:
        return SQL_C_BIT;
    case SQL_TINYINT:
        return SQL_C_UTINYINT;
    case SQL_SMALLINT:
        return SQL_C_SSHORT;
    case SQL_INTEGER:
        return SQL_C_SLONG;
    case SQL_BIGINT:
        return SQL_C_SBIGINT;
    case SQL_REAL:
        return SQL_C_FLOAT;
    case SQL_FLOAT:
    case SQL_DOUBLE:
        return SQL_C_DOUBLE;
    case SQL_BINARY:
    case SQL_VARBINARY:
    case SQL_LONGVARBINARY:
        return SQL_C_BINARY;
    case SQL_DATE:
    case SQL_TYPE_DATE:
        return SQL_C_TYPE_DATE;
    case SQL_TIME:
    case SQL_TYPE_TIME:
        return SQL_C_TYPE_TIME;
    case SQL_TIMESTAMP:
    case SQL_TYPE_TIMESTAMP:
        return SQL_C_TYPE_TIMESTAMP;
    case SQL_GUID:
        return SQL_C_GUID;
    default:
        return SQL_C_CHAR;
    }
}

Cell CellOf(const Value &value)
{
    Cell cell;
    const Type &type = value.GetType();
    if (value.IsNull())
        return cell;
    if (type.StoredAs() == Storage::Real) {
        cell.kind = Cell::Kind::Real;
        cell.real = value.Float();
    } else if (type.IsText() || type.IsBinary() || type.id == TypeId::UniqueIdentifier) {
        cell.kind = Cell::Kind::Bytes;
        cell.bytes = value.Bytes();
    } else {
        cell.kind = Cell::Kind::Wide;
        cell.wide = value.Number();
    }
    return cell;
}

// SQL Server has structures of its own for time and datetimeoffset, which callers fetch as binaries.
static std::string OwnTimeStruct(const Value &value)
{
    struct Time {
        std::uint16_t hour, minute, second;
        std::uint32_t fraction;
    };
    struct TimestampOffset {
        std::int16_t year;
        std::uint16_t month, day, hour, minute, second;
        std::uint32_t fraction;
        std::int16_t offsetHours, offsetMinutes;
    };
    const Moment moment = MomentOf(value);
    const CivilDate date = DateOfDays(moment.day);
    const auto seconds = static_cast<int>(moment.ticks / ticksPerSecond);
    const auto hour = static_cast<std::uint16_t>(seconds / 3600),
               minute = static_cast<std::uint16_t>(seconds / 60 % 60),
               second = static_cast<std::uint16_t>(seconds % 60);
    const auto fraction = static_cast<std::uint32_t>(moment.ticks % ticksPerSecond * 100);
    const auto bytesOf = [](const auto &structure) {
        return std::string(reinterpret_cast<const char *>(&structure), sizeof structure);
    };
    if (value.GetType().id == TypeId::Time)
        return bytesOf(Time{hour, minute, second, fraction});
    return bytesOf(TimestampOffset{static_cast<std::int16_t>(date.year), static_cast<std::uint16_t>(date.month),
                                   static_cast<std::uint16_t>(date.day), hour, minute, second, fraction,
                                   static_cast<std::int16_t>(moment.offset / 60),
                                   static_cast<std::int16_t>(moment.offset % 60)});
}

static void PutGuid(const Cell &cell, const Type &type, const Target &target)
{
    std::string bytes(cell.bytes);
    if (type.IsText()) {
        const auto parsed = ParseGuid(cell.bytes);
        if (!parsed)
            throw Failure{"22018", "Invalid character value for cast specification"};
        bytes = *parsed;
    } else if (type.id != TypeId::UniqueIdentifier) {
        throw NotConvertible();
    }
    std::memcpy(target.data, bytes.data(), sizeof(SQLGUID));
}

static SQLRETURN PutDate(const Cell &cell, const Type &type, SQLSMALLINT cType, const Target &target)
{
    const Value value = DateOf(cell, type);
    const Moment moment = MomentOf(value);
    const Clock clock = ClockOf(moment.ticks, value.GetType());
    const CivilDate date = type.id == TypeId::Time ? Today() : DateOfDays(moment.day);
    const auto part = [](int number) { return static_cast<SQLUSMALLINT>(number); };
    if (cType == SQL_C_DATE || cType == SQL_C_TYPE_DATE)
        return PutStruct(SQL_DATE_STRUCT{static_cast<SQLSMALLINT>(date.year), part(date.month), part(date.day)},
                         target);
    if (cType == SQL_C_TIME || cType == SQL_C_TYPE_TIME)
        return PutStruct(SQL_TIME_STRUCT{part(clock.hour), part(clock.minute), part(clock.second)}, target);
    return PutStruct(SQL_TIMESTAMP_STRUCT{static_cast<SQLSMALLINT>(date.year), part(date.month), part(date.day),
                                          part(clock.hour), part(clock.minute), part(clock.second), clock.nanoseconds},
                     target);
}

// What always takes the same room: numbers, dates, GUIDs.
static SQLRETURN PutFixed(const Cell &cell, const Type &type, SQLSMALLINT cType, const Target &target,
                          Diagnostics &diagnostics)
{
    switch (cType) {
    case SQL_C_BIT: {
        const Number number = NumberOf(cell, type);
        const double value = number.AsDouble();
        if (value < 0 || value >= 2)
            throw OutOfRange();
        return PutStruct<unsigned char>(value >= 1, target);
    }
    case SQL_C_TINYINT:
    case SQL_C_UTINYINT:
        PutWhole<std::uint8_t>(NumberOf(cell, type), target, diagnostics);
        break;
    case SQL_C_STINYINT:
        PutWhole<std::int8_t>(NumberOf(cell, type), target, diagnostics);
        break;
    case SQL_C_SHORT:
    case SQL_C_SSHORT:
        PutWhole<std::int16_t>(NumberOf(cell, type), target, diagnostics);
        break;
    case SQL_C_USHORT:
        PutWhole<std::uint16_t>(NumberOf(cell, type), target, diagnostics);
        break;
    case SQL_C_LONG:
    case SQL_C_SLONG:
        PutWhole<std::int32_t>(NumberOf(cell, type), target, diagnostics);
        break;
    case SQL_C_ULONG:
        PutWhole<std::uint32_t>(NumberOf(cell, type), target, diagnostics);
        break;
    case SQL_C_SBIGINT:
        PutWhole<std::int64_t>(NumberOf(cell, type), target, diagnostics);
        break;
    case SQL_C_UBIGINT:
        PutWhole<std::uint64_t>(NumberOf(cell, type), target, diagnostics);
        break;
    case SQL_C_FLOAT:
        return PutStruct(static_cast<float>(NumberOf(cell, type).AsDouble()), target);
    case SQL_C_DOUBLE:
        return PutStruct(NumberOf(cell, type).AsDouble(), target);
    case SQL_C_NUMERIC:
        PutNumeric(NumberOf(cell, type), type, target, diagnostics);
        break;
    case SQL_C_GUID:
        PutGuid(cell, type, target);
        break;
    default:
        return PutDate(cell, type, cType, target);
    }
    return diagnostics.records.empty() ? SQL_SUCCESS : SQL_SUCCESS_WITH_INFO;
}

SQLRETURN Deliver(const Cell &cell, const Type &type, const Target &target, Progress &progress,
                  Diagnostics &diagnostics)
{
    if (cell.IsNull()) {
        if (progress.isDone)
            return SQL_NO_DATA;
        if (!target.indicator)
            throw Failure{"22002", "Indicator variable required but not supplied"};
        *target.indicator = SQL_NULL_DATA;
        progress.isDone = true;
        return SQL_SUCCESS;
    }
    if (target.indicator && target.indicator != target.length)
        *target.indicator = 0;
    const SQLSMALLINT cType = target.cType == SQL_C_DEFAULT ? DefaultCType(Odbc(type).sqlType) : target.cType;

    switch (cType) {
    case SQL_C_CHAR:
        if (type.IsText())
            return PutPiece(cell.bytes.data(), cell.bytes.size(), 1, target, progress, diagnostics);
        if (!std::exchange(progress.isPrepared, true))
            progress.text = TextOf(cell, type);
        return PutPiece(progress.text.data(), progress.text.size(), 1, target, progress, diagnostics);
    case SQL_C_WCHAR:
        if (!std::exchange(progress.isPrepared, true))
            progress.wide = ToUtf16(type.IsText() ? cell.bytes : std::string_view(TextOf(cell, type)));
        return PutPiece(progress.wide.data(), progress.wide.size(), 1, target, progress, diagnostics);
    case SQL_C_BINARY:
        if (type.IsUnicode()) {
            if (!std::exchange(progress.isPrepared, true))
                progress.text = Utf16Bytes(cell.bytes);
            return PutPiece(progress.text.data(), progress.text.size(), 0, target, progress, diagnostics);
        }
        if (type.id == TypeId::Time || type.id == TypeId::DateTimeOffset) {
            if (!std::exchange(progress.isPrepared, true))
                progress.text = OwnTimeStruct(ValueOf(cell, type));
            return PutPiece(progress.text.data(), progress.text.size(), 0, target, progress, diagnostics);
        }
        if (cell.kind != Cell::Kind::Bytes)
            throw NotConvertible();
        return PutPiece(cell.bytes.data(), cell.bytes.size(), 0, target, progress, diagnostics);
    default:
        break;
    }

    if (progress.isDone)
        return SQL_NO_DATA;
    progress.isDone = true;
    const SQLLEN size = FixedSize(cType);
    if (size == 0)
        throw Failure{"HYC00", "Optional feature not implemented"};
    if (target.length)
        *target.length = size;
    if (!target.data)
        return SQL_SUCCESS;
    return PutFixed(cell, type, cType, target, diagnostics);
}

// ---------------------------------------------------------------- parameters

Type TypeOf(SQLSMALLINT sqlType, SQLULEN columnSize, int digits)
{
    const auto length = [columnSize](SQLULEN most) {
        return columnSize == 0 || columnSize > most ? Type::max : static_cast<std::int32_t>(columnSize);
    };
    switch (sqlType) {
    case SQL_CHAR:
        return {TypeId::Char, std::max(1, length(8000))};
    case SQL_VARCHAR:
        return {TypeId::VarChar, length(8000)};
    case SQL_LONGVARCHAR:
        return {TypeId::VarChar, Type::max};
    case SQL_WCHAR:
        return {TypeId::NChar, std::max(1, length(4000))};
    case SQL_WVARCHAR:
        return {TypeId::NVarChar, length(4000)};
    case SQL_WLONGVARCHAR:
        return {TypeId::NVarChar, Type::max};
    case SQL_BINARY:
    case SQL_VARBINARY:
        return {TypeId::VarBinary, length(8000)};
    case SQL_LONGVARBINARY:
        return {TypeId::VarBinary, Type::max};
    case SQL_BIT:
        return TypeId::Bit;
    case SQL_TINYINT:
        return TypeId::TinyInt;
    case SQL_SMALLINT:
        return TypeId::SmallInt;
    case SQL_INTEGER:
        return TypeId::Int;
    case SQL_BIGINT:
        return TypeId::BigInt;
    case SQL_REAL:
        return TypeId::Real;
    case SQL_FLOAT:
    case SQL_DOUBLE:
        return TypeId::Float;
    case SQL_DECIMAL:
    case SQL_NUMERIC: {
        const int precision =
            columnSize == 0 || columnSize > SQLULEN(maxDigits) ? maxDigits : static_cast<int>(columnSize);
        return Type::Decimal(precision, std::clamp(digits, 0, precision));
    }
    case SQL_DATE:
    case SQL_TYPE_DATE:
        return TypeId::Date;
    case SQL_TIME:
    case SQL_TYPE_TIME:
        return Type::Seconds(TypeId::Time, std::clamp(digits, 0, 7));
    case SQL_TIMESTAMP:
    case SQL_TYPE_TIMESTAMP:
        return digits > 3 ? Type::Seconds(TypeId::DateTime2, std::min(digits, 7)) : Type(TypeId::DateTime);
    case SQL_GUID:
        return TypeId::UniqueIdentifier;
    default:
        throw Failure{"HYC00", "Optional feature not implemented: parameters of SQL type " + std::to_string(sqlType)};
    }
}

namespace
{
template <class Number> Number Read(const void *data)
{
    Number number;
    std::memcpy(&number, data, sizeof number);
    return number;
}

Value DateIn(const CivilDate &date, std::int64_t seconds, std::uint32_t nanoseconds)
{
    if (date.month < 1 || date.month > 12 || date.day < 1 || date.day > DaysInMonth(date.year, date.month) ||
        date.year < 1 || date.year > 9999 || seconds < 0 || seconds >= 86400 || nanoseconds > 999'999'999)
        throw Failure{"22007", "Invalid datetime format"};
    Moment moment;
    moment.day = DaysOf(date);
    moment.ticks = seconds * ticksPerSecond + nanoseconds / 100;
    return *FromMoment(moment, Type::Seconds(TypeId::DateTime2));
}

std::string FromHex(std::string_view text)
{
    std::string bytes;
    for (std::size_t i = 0; i < text.size(); i += 2) {
        unsigned byte = 0;
        const auto end = text.data() + std::min(text.size(), i + 2);
        if (i + 1 >= text.size() || std::from_chars(text.data() + i, end, byte, 16).ptr != end)
            throw Failure{"22018", "Invalid character value for cast specification"};
        bytes += static_cast<char>(byte);
    }
    return bytes;
}

// What the caller holds, in the type that comes nearest to it.
Value Held(SQLSMALLINT cType, const void *data, SQLLEN length, const Type &type)
{
    switch (cType) {
    case SQL_C_CHAR:
    case SQL_C_WCHAR: {
        std::string text = cType == SQL_C_CHAR ? TextIn(static_cast<const SQLCHAR *>(data), length)
                                               : TextIn(static_cast<const SQLWCHAR *>(data),
                                                        length < 0 ? length : length / SQLLEN(sizeof(SQLWCHAR)));
        if (type.IsBinary())
            return Value::Bytes(Type(TypeId::VarBinary, Type::max), FromHex(text));
        return Value::Bytes(Type(TypeId::NVarChar, Type::max), std::move(text));
    }
    case SQL_C_BINARY: {
        std::string bytes(static_cast<const char *>(data), static_cast<std::size_t>(std::max<SQLLEN>(length, 0)));
        if (type.IsUnicode())
            return Value::Bytes(Type(TypeId::NVarChar, Type::max), FromUtf16Bytes(bytes));
        if (type.IsText())
            return Value::Bytes(Type(TypeId::NVarChar, Type::max), NarrowIn(bytes));
        return Value::Bytes(Type(TypeId::VarBinary, Type::max), std::move(bytes));
    }
    case SQL_C_BIT:
        return Value::Number(TypeId::Bit, Read<unsigned char>(data) != 0);
    case SQL_C_TINYINT:
    case SQL_C_UTINYINT:
        return Value::Number(TypeId::Int, Read<std::uint8_t>(data));
    case SQL_C_STINYINT:
        return Value::Number(TypeId::Int, Read<std::int8_t>(data));
    case SQL_C_SHORT:
    case SQL_C_SSHORT:
        return Value::Number(TypeId::Int, Read<std::int16_t>(data));
    case SQL_C_USHORT:
        return Value::Number(TypeId::Int, Read<std::uint16_t>(data));
    case SQL_C_LONG:
    case SQL_C_SLONG:
        return Value::Number(TypeId::Int, Read<std::int32_t>(data));
    case SQL_C_ULONG:
        return Value::Number(TypeId::BigInt, Read<std::uint32_t>(data));
    case SQL_C_SBIGINT:
        return Value::Number(TypeId::BigInt, Read<std::int64_t>(data));
    case SQL_C_UBIGINT:
        return Value::Number(Type::Decimal(20, 0), Read<std::uint64_t>(data));
    case SQL_C_FLOAT:
        return Value::Float(Read<float>(data), TypeId::Real);
    case SQL_C_DOUBLE:
        return Value::Float(Read<double>(data));
    case SQL_C_NUMERIC: {
        const auto numeric = Read<SQL_NUMERIC_STRUCT>(data);
        Int128 number = 0;
        for (int i = SQL_MAX_NUMERIC_LEN; i-- > 0;)
            number = number << 8 | numeric.val[i];
        if (number < 0 || !Fits(number, maxDigits) || numeric.scale < 0 || numeric.scale > maxDigits)
            throw OutOfRange();
        return Value::Number(Type::Decimal(maxDigits, numeric.scale), numeric.sign ? number : -number);
    }
    case SQL_C_GUID:
        return Value::Bytes(TypeId::UniqueIdentifier, std::string(static_cast<const char *>(data), sizeof(SQLGUID)));
    case SQL_C_DATE:
    case SQL_C_TYPE_DATE: {
        const auto date = Read<SQL_DATE_STRUCT>(data);
        return DateIn({date.year, date.month, date.day}, 0, 0);
    }
    case SQL_C_TIME:
    case SQL_C_TYPE_TIME: {
        const auto time = Read<SQL_TIME_STRUCT>(data);
        return DateIn(type.id == TypeId::Time ? CivilDate{1900, 1, 1} : Today(),
                      time.hour * 3600 + time.minute * 60 + time.second, 0);
    }
    case SQL_C_TIMESTAMP:
    case SQL_C_TYPE_TIMESTAMP: {
        const auto stamp = Read<SQL_TIMESTAMP_STRUCT>(data);
        return DateIn({stamp.year, stamp.month, stamp.day}, stamp.hour * 3600 + stamp.minute * 60 + stamp.second,
                      stamp.fraction);
    }
    default:
        throw Failure{"HYC00", "Optional feature not implemented: parameters of C type " + std::to_string(cType)};
    }
}

} // namespace

Value ValueIn(SQLSMALLINT cType, const void *data, SQLLEN length, const Type &type, Settings &settings)
{
    if (length == SQL_NULL_DATA || !data)
        return Value(type);
    const Value held = Held(cType, data, length, type);
    if (type.IsText() && held.GetType().IsText()) {
        // Nothing of a text is lost: neither its length nor what a narrow type could not hold.
        Type fitting = type;
        const std::int64_t characters = CharacterCount(held.Bytes());
        if (fitting.length != Type::max && characters > fitting.length)
            fitting.length =
                characters > (type.IsUnicode() ? 4000 : 8000) ? Type::max : static_cast<std::int32_t>(characters);
        if (!type.IsUnicode() && Narrowed(held.Bytes()))
            fitting = Type(TypeId::NVarChar, fitting.length > 4000 ? Type::max : fitting.length);
        if (!fitting.IsFixed() || fitting.length == Type::max)
            return Value::Bytes(fitting.length == Type::max
                                    ? Type(fitting.IsUnicode() ? TypeId::NVarChar : TypeId::VarChar, Type::max)
                                    : fitting,
                                held.Bytes());
        return Convert(held, fitting, settings);
    }
    if (type.IsBinary() && held.GetType().IsBinary()) {
        const auto size = static_cast<std::int64_t>(held.Bytes().size());
        const bool fits = type.length == Type::max || size <= type.length;
        return Value::Bytes(fits ? type
                                 : Type(TypeId::VarBinary, size > 8000 ? Type::max : static_cast<std::int32_t>(size)),
                            held.Bytes());
    }
    return Convert(held, type, settings);
}

} // namespace korvelsql
