#include "localserver/values/Type.h"

#include "localserver/values/Error.h"

#include <algorithm>
#include <array>

namespace korvelsql
{
namespace
{
constexpr int maxDigits = 38;

struct TypeRow {
    TypeId id;
    std::string_view name;
    int sqlType;
    int columnSize; // -1: from the type's length or digits
    int radix;
    int searchable;
    int oldType, userType, xtype;
};

// In the order of TypeId.
constexpr std::array rows = {
    TypeRow{TypeId::Null, "int", 4, 10, 10, 2, 38, 7, 56},
    TypeRow{TypeId::Binary, "binary", -2, -1, 0, 2, 45, 3, 173},
    TypeRow{TypeId::VarBinary, "varbinary", -3, -1, 0, 2, 37, 4, 165},
    TypeRow{TypeId::Char, "char", 1, -1, 0, 3, 47, 1, 175},
    TypeRow{TypeId::VarChar, "varchar", 12, -1, 0, 3, 39, 2, 167},
    TypeRow{TypeId::NChar, "nchar", -8, -1, 0, 3, 47, 0, 239},
    TypeRow{TypeId::NVarChar, "nvarchar", -9, -1, 0, 3, 39, 0, 231},
    TypeRow{TypeId::UniqueIdentifier, "uniqueidentifier", -11, 36, 0, 2, 37, 0, 36},
    TypeRow{TypeId::Timestamp, "timestamp", -2, 8, 0, 2, 45, 80, 189},
    TypeRow{TypeId::Image, "image", -4, 2147483647, 0, 0, 34, 20, 34},
    TypeRow{TypeId::Text, "text", -1, 2147483647, 0, 1, 35, 19, 35},
    TypeRow{TypeId::NText, "ntext", -10, 1073741823, 0, 1, 35, 0, 99},
    TypeRow{TypeId::Bit, "bit", -7, 1, 10, 2, 50, 16, 104},
    TypeRow{TypeId::TinyInt, "tinyint", -6, 3, 10, 2, 48, 5, 48},
    TypeRow{TypeId::SmallInt, "smallint", 5, 5, 10, 2, 52, 6, 52},
    TypeRow{TypeId::Int, "int", 4, 10, 10, 2, 56, 7, 56},
    TypeRow{TypeId::BigInt, "bigint", -5, 19, 10, 2, 63, 0, 127},
    TypeRow{TypeId::SmallMoney, "smallmoney", 3, 10, 10, 2, 122, 21, 122},
    TypeRow{TypeId::Money, "money", 3, 19, 10, 2, 60, 11, 60},
    TypeRow{TypeId::Decimal, "decimal", 3, -1, 10, 2, 55, 24, 106},
    TypeRow{TypeId::Real, "real", 7, 24, 2, 2, 59, 23, 59},
    TypeRow{TypeId::Float, "float", 6, 53, 2, 2, 62, 8, 62},
    TypeRow{TypeId::Time, "time", -154, 8, 0, 3, 0, 0, 41},
    TypeRow{TypeId::Date, "date", 91, 10, 0, 3, 0, 0, 40},
    TypeRow{TypeId::SmallDateTime, "smalldatetime", 93, 16, 0, 3, 58, 22, 58},
    TypeRow{TypeId::DateTime, "datetime", 93, 23, 0, 3, 61, 12, 61},
    TypeRow{TypeId::DateTime2, "datetime2", 93, 19, 0, 3, 0, 0, 42},
    TypeRow{TypeId::DateTimeOffset, "datetimeoffset", -155, 26, 0, 3, 0, 0, 43},
    TypeRow{TypeId::Xml, "xml", -152, 0, 0, 0, 0, 0, 241},
};

const TypeRow &Row(TypeId id)
{
    return rows[static_cast<size_t>(id)];
}

struct Alias {
    std::string_view name;
    Type type;
};

constexpr std::array aliases = {
    Alias{"integer", TypeId::Int},
    Alias{"dec", TypeId::Decimal},
    Alias{"numeric", TypeId::Decimal},
    Alias{"character", TypeId::Char},
    Alias{"character varying", TypeId::VarChar},
    Alias{"char varying", TypeId::VarChar},
    Alias{"national char", TypeId::NChar},
    Alias{"national character", TypeId::NChar},
    Alias{"national char varying", TypeId::NVarChar},
    Alias{"national character varying", TypeId::NVarChar},
    Alias{"national text", TypeId::NText},
    Alias{"binary varying", TypeId::VarBinary},
    Alias{"double precision", TypeId::Float},
    Alias{"rowversion", TypeId::Timestamp},
    Alias{"sysname", Type(TypeId::NVarChar, 128)},
};

std::string Lower(std::string_view text)
{
    std::string lower(text);
    for (char &c : lower) {
        if (c >= 'A' && c <= 'Z')
            c = static_cast<char>(c + 32);
    }
    return lower;
}

[[noreturn]] void RefuseWidth(std::string_view name)
{
    throw Error(2716, "Column, parameter, or variable: Cannot specify a column width on data type " +
                          std::string(name) + ".");
}

Type WithLength(Type type, std::string_view name, std::optional<int> length, TypePlace place)
{
    const int most = type.IsUnicode() ? 4000 : 8000;
    if (!length) {
        type.length = place == TypePlace::Conversion ? 30 : 1;
    } else if (*length == Type::max && !type.IsFixed()) {
        type.length = Type::max;
    } else if (*length < 1) {
        throw Error(1001, "Length or precision specification " + std::to_string(*length) + " is invalid.", 15);
    } else if (*length > most) {
        throw Error(131,
                    "The size (" + std::to_string(*length) + ") given to the type '" + std::string(name) +
                        "' exceeds the maximum allowed for any data type (" + std::to_string(most) + ").",
                    15, 2);
    } else {
        type.length = *length;
    }
    return type;
}

Type WithDigits(std::optional<int> precision, std::optional<int> scale)
{
    const int digits = precision.value_or(18);
    const int places = scale.value_or(0);
    if (digits < 1)
        throw Error(1001, "Length or precision specification " + std::to_string(digits) + " is invalid.", 15);
    if (digits > maxDigits) {
        throw Error(2750, "Column or parameter: Specified column precision " + std::to_string(digits) +
                              " is greater than the maximum precision of 38.");
    }
    if (places < 0 || places > digits) {
        throw Error(2751, "Column or parameter: Specified column scale " + std::to_string(places) +
                              " is greater than the specified precision of " + std::to_string(digits) + ".");
    }
    return Type::Decimal(digits, places);
}

int LongerOf(int a, int b)
{
    return a == Type::max || b == Type::max ? Type::max : std::max(a, b);
}

// The length of a value of this type once it is text.
int TextLength(const Type &type)
{
    if (type.IsText() || type.IsBinary())
        return type.length;
    return static_cast<int>(Odbc(type).displaySize);
}

int SecondPlaces(const Type &type)
{
    if (type.id == TypeId::DateTime)
        return 3;
    return type.IsDate() ? type.scale : 0;
}

} // namespace

Storage Type::StoredAs() const
{
    if (id == TypeId::Decimal)
        return precision > 18 ? Storage::Wide : Storage::Integer;
    if (IsFloat())
        return Storage::Real;
    if (IsText())
        return Storage::Text;
    if (IsBinary() || id == TypeId::UniqueIdentifier || id == TypeId::DateTimeOffset)
        return Storage::Blob;
    return Storage::Integer;
}

std::string_view Type::Name() const
{
    return spelledNumeric ? "numeric" : Row(id).name;
}

std::string Type::Declaration() const
{
    std::string text(Name());
    if (id == TypeId::Decimal)
        return text + "(" + std::to_string(precision) + ", " + std::to_string(scale) + ")";
    if (In(TypeId::Binary, TypeId::NVarChar))
        return text + "(" + (length == max ? "max" : std::to_string(length)) + ")";
    if (id == TypeId::Time || id == TypeId::DateTime2 || id == TypeId::DateTimeOffset)
        return text + "(" + std::to_string(scale) + ")";
    return text;
}

int64_t Type::Code() const
{
    return static_cast<int64_t>(id) | int64_t{scale} << 8 | int64_t{precision} << 16 | int64_t{length + 1} << 24;
}

Type Type::FromCode(int64_t code)
{
    Type type(static_cast<TypeId>(code & 0xFF), static_cast<int32_t>(code >> 24) - 1);
    type.scale = static_cast<uint8_t>(code >> 8);
    type.precision = static_cast<uint8_t>(code >> 16);
    return type;
}

std::optional<Type> TypeNamed(std::string_view name, std::optional<int> first, std::optional<int> second,
                              TypePlace place)
{
    const std::string lower = Lower(name);
    Type type;
    bool isSysname = false;
    if (const auto alias = std::ranges::find(aliases, lower, &Alias::name); alias != aliases.end()) {
        type = alias->type;
        isSysname = alias->type.length > 0;
    } else if (const auto row = std::ranges::find(rows.begin() + 1, rows.end(), lower, &TypeRow::name);
               row != rows.end()) {
        type = row->id;
    } else {
        return {};
    }
    if (isSysname && first)
        RefuseWidth(lower);
    if (isSysname)
        return type;
    if (type.id == TypeId::Decimal) {
        type = WithDigits(first, second);
        type.spelledNumeric = lower == "numeric";
        return type;
    }
    if (second)
        RefuseWidth(lower);
    if (type.In(TypeId::Binary, TypeId::NVarChar))
        return WithLength(type, lower, first, place);
    if (type.id == TypeId::Timestamp && !first) {
        type.length = 8;
        return type;
    }
    if (type.id == TypeId::Float && lower == "float" && first) {
        if (*first < 1 || *first > 53) {
            throw Error(2750, "Column or parameter: Specified column precision " + std::to_string(*first) +
                                  " is greater than the maximum precision of 53.");
        }
        return *first <= 24 ? Type(TypeId::Real) : type;
    }
    if (type.id == TypeId::Time || type.id == TypeId::DateTime2 || type.id == TypeId::DateTimeOffset) {
        if (first && (*first < 0 || *first > 7))
            throw Error(1002, "Specified scale " + std::to_string(*first) + " is invalid.", 15);
        return Type::Seconds(type.id, first.value_or(7));
    }
    if (first)
        RefuseWidth(lower);
    return type;
}

Type AsDecimal(const Type &type)
{
    const auto digits = [&](int most) { return Type::Decimal(type.precision ? type.precision : most, 0); };
    switch (type.id) {
    case TypeId::Bit:
        return Type::Decimal(1, 0);
    case TypeId::TinyInt:
        return digits(3);
    case TypeId::SmallInt:
        return digits(5);
    case TypeId::BigInt:
        return digits(19);
    case TypeId::SmallMoney:
        return Type::Decimal(10, 4);
    case TypeId::Money:
        return Type::Decimal(19, 4);
    case TypeId::Decimal:
        return type;
    default:
        return digits(10);
    }
}

Type CommonType(const Type &a, const Type &b)
{
    const Type &low = a.id < b.id ? a : b;
    const Type &high = a.id < b.id ? b : a;
    Type common = high;
    if (common.id != TypeId::Decimal)
        common.precision = 0;
    if (low.IsNull())
        return common;
    if (high.id == TypeId::Decimal && low.IsExact()) {
        const Type left = AsDecimal(a), right = AsDecimal(b);
        const int whole = std::max(left.precision - left.scale, right.precision - right.scale);
        const int places = std::min<int>(std::max(left.scale, right.scale), maxDigits - whole);
        common = Type::Decimal(whole + places, places);
        common.spelledNumeric = high.spelledNumeric;
        return common;
    }
    if (high.In(TypeId::Binary, TypeId::NVarChar)) {
        const bool fixed = high.IsFixed() && low.IsFixed();
        if (!fixed && high.IsFixed())
            common.id = static_cast<TypeId>(static_cast<int>(high.id) + 1); // the varying type follows the fixed one
        common.length = LongerOf(TextLength(high), TextLength(low));
        if (common.IsUnicode() && common.length > 4000)
            common.length = 4000;
        return common;
    }
    if (high.IsDate() && low.IsDate() && high.id >= TypeId::DateTime2)
        common.scale = static_cast<uint8_t>(std::max(SecondPlaces(high), SecondPlaces(low)));
    return common;
}

Type DecimalResult(char op, const Type &leftType, const Type &rightType)
{
    const Type left = AsDecimal(leftType), right = AsDecimal(rightType);
    const int p1 = left.precision, s1 = left.scale, p2 = right.precision, s2 = right.scale;
    int precision = 0, scale = 0;
    if (op == '*') {
        precision = p1 + p2 + 1;
        scale = s1 + s2;
    } else if (op == '/') {
        scale = std::max(6, s1 + p2 + 1);
        precision = p1 - s1 + s2 + scale;
    } else if (op == '%') {
        scale = std::max(s1, s2);
        precision = std::min(p1 - s1, p2 - s2) + scale;
    } else {
        scale = std::max(s1, s2);
        const int whole = std::max(p1 - s1, p2 - s2);
        precision = whole + scale + 1;
        if (precision > maxDigits)
            return Type::Decimal(maxDigits, std::min(scale, maxDigits - whole));
    }
    if (precision > maxDigits) {
        // Whole digits come first, but six places stay.
        const int whole = precision - scale;
        scale = whole < 32 ? std::min(scale, maxDigits - whole) : std::min(scale, 6);
        precision = maxDigits;
    }
    return Type::Decimal(precision, scale);
}

int SizeOf(const Type &type)
{
    switch (type.id) {
    case TypeId::Bit:
    case TypeId::TinyInt:
        return 1;
    case TypeId::SmallInt:
        return 2;
    case TypeId::Date:
        return 3;
    case TypeId::Null:
    case TypeId::Int:
    case TypeId::SmallMoney:
    case TypeId::Real:
    case TypeId::SmallDateTime:
        return 4;
    case TypeId::Decimal:
        return type.precision <= 9 ? 5 : type.precision <= 19 ? 9 : type.precision <= 28 ? 13 : 17;
    case TypeId::Time:
        return type.scale <= 2 ? 3 : type.scale <= 4 ? 4 : 5;
    case TypeId::DateTime2:
        return type.scale <= 2 ? 6 : type.scale <= 4 ? 7 : 8;
    case TypeId::DateTimeOffset:
        return type.scale <= 2 ? 8 : type.scale <= 4 ? 9 : 10;
    case TypeId::UniqueIdentifier:
        return 16;
    default:
        return type.IsText() || type.IsBinary() ? 0 : 8;
    }
}

OdbcFacts Odbc(const Type &type)
{
    const TypeRow &row = Row(type.id);
    OdbcFacts facts{};
    facts.typeName = row.name.data();
    facts.sqlType = row.sqlType;
    facts.columnSize = row.columnSize;
    facts.radix = row.radix;
    facts.searchable = row.searchable;
    facts.sqlServerType = row.oldType;
    facts.userType = row.userType;
    facts.xtype = row.xtype;
    facts.prefix = facts.suffix = "";
    facts.isMoney = type.IsMoney();
    facts.isUnsigned = !type.IsNumber() || type.id == TypeId::TinyInt || type.id == TypeId::Bit;

    if (type.In(TypeId::Binary, TypeId::NVarChar))
        facts.columnSize = type.length == Type::max ? 0 : type.length;
    facts.displaySize = facts.octetLength = facts.columnSize;
    if (type.IsText()) {
        facts.prefix = type.IsUnicode() ? "N'" : "'";
        facts.suffix = "'";
        facts.octetLength = facts.columnSize * (type.IsUnicode() ? 2 : 1);
    } else if (type.IsBinary()) {
        facts.prefix = "0x";
        facts.displaySize = type.id == TypeId::Image ? facts.columnSize : facts.columnSize * 2;
    } else if (type.IsDate()) {
        facts.prefix = facts.suffix = "'";
        facts.octetLength = type.id == TypeId::Date             ? 6
                            : type.id == TypeId::Time           ? 12
                            : type.id == TypeId::DateTimeOffset ? 20
                                                                : 16;
        facts.decimalDigits = SecondPlaces(type);
        if (type.scale > 0)
            facts.columnSize += 1 + type.scale;
        facts.displaySize = facts.columnSize;
    } else if (type.id == TypeId::UniqueIdentifier) {
        facts.prefix = facts.suffix = "'";
        facts.octetLength = 16;
    } else {
        switch (type.id) {
        case TypeId::Bit:
            facts.displaySize = 1, facts.octetLength = 1;
            break;
        case TypeId::TinyInt:
            facts.displaySize = 3, facts.octetLength = 1;
            break;
        case TypeId::SmallInt:
            facts.displaySize = 6, facts.octetLength = 2;
            break;
        case TypeId::BigInt:
            facts.displaySize = 20, facts.octetLength = 8;
            break;
        case TypeId::SmallMoney:
            facts.displaySize = 12, facts.octetLength = 12, facts.decimalDigits = 4;
            break;
        case TypeId::Money:
            facts.displaySize = 21, facts.octetLength = 21, facts.decimalDigits = 4;
            break;
        case TypeId::Decimal:
            facts.columnSize = type.precision;
            facts.decimalDigits = type.scale;
            facts.displaySize = facts.octetLength = type.precision + 2;
            if (type.spelledNumeric) {
                facts.typeName = "numeric";
                facts.sqlType = 2;
                facts.sqlServerType = 63;
                facts.userType = 10;
                facts.xtype = 108;
            }
            break;
        case TypeId::Real:
            facts.displaySize = 14, facts.octetLength = 4;
            break;
        case TypeId::Float:
            facts.displaySize = 24, facts.octetLength = 8;
            break;
        default:
            facts.displaySize = 11, facts.octetLength = 4;
            break;
        }
        if (facts.isMoney)
            facts.prefix = "$";
    }
    return facts;
}

} // namespace korvelsql
