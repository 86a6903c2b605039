#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace korvelsql
{
// SQL Server's types in the order of precedence: of two operands the later one's type wins.
enum class TypeId : uint8_t {
    Null, // the type of a bare NULL
    Binary,
    VarBinary,
    Char,
    VarChar,
    NChar,
    NVarChar,
    UniqueIdentifier,
    Timestamp,
    Image,
    Text,
    NText,
    Bit,
    TinyInt,
    SmallInt,
    Int,
    BigInt,
    SmallMoney,
    Money,
    Decimal, // numeric too
    Real,
    Float,
    Time,
    Date,
    SmallDateTime,
    DateTime,
    DateTime2,
    DateTimeOffset,
    Xml,
};

// How the values of a type are kept in SQLite.
enum class Storage : uint8_t { Integer, Real, Text, Blob, Wide /* a decimal of 19 to 38 digits: 16 bytes */ };

struct Type {
    static constexpr int32_t max = -1; // the length of varchar(max), nvarchar(max), varbinary(max)

    TypeId id = TypeId::Null;
    uint8_t precision = 0;       // digits of a decimal; of an int constant as written (0: an int that is no constant)
    uint8_t scale = 0;           // places of a decimal; of the seconds in time, datetime2, datetimeoffset
    bool spelledNumeric = false; // decimal declared as numeric: counts for the name only
    int32_t length = 0;          // characters of a text, bytes of a binary

    constexpr Type() = default;
    constexpr Type(TypeId id, int32_t length = 0) : id(id), length(length) {}
    static constexpr Type Decimal(int precision, int scale)
    {
        Type type(TypeId::Decimal);
        type.precision = static_cast<uint8_t>(precision);
        type.scale = static_cast<uint8_t>(scale);
        return type;
    }
    static constexpr Type Seconds(TypeId id, int scale = 7) // time, datetime2, datetimeoffset
    {
        Type type(id);
        type.scale = static_cast<uint8_t>(scale);
        return type;
    }

    friend constexpr bool operator==(const Type &a, const Type &b)
    {
        return a.id == b.id && a.scale == b.scale && a.length == b.length &&
               (a.id != TypeId::Decimal || a.precision == b.precision);
    }

    constexpr bool In(TypeId first, TypeId last) const { return id >= first && id <= last; }
    constexpr bool IsNull() const { return id == TypeId::Null; }
    constexpr bool IsText() const { return In(TypeId::Char, TypeId::NVarChar) || IsLongText() || id == TypeId::Xml; }
    constexpr bool IsUnicode() const
    {
        return id == TypeId::NChar || id == TypeId::NVarChar || id == TypeId::NText || id == TypeId::Xml;
    }
    constexpr bool IsLongText() const { return id == TypeId::Text || id == TypeId::NText; }
    constexpr bool IsLong() const { return In(TypeId::Image, TypeId::NText); } // text, ntext, image
    constexpr bool IsBinary() const
    {
        return In(TypeId::Binary, TypeId::VarBinary) || id == TypeId::Timestamp || id == TypeId::Image;
    }
    constexpr bool IsFixed() const { return id == TypeId::Char || id == TypeId::NChar || id == TypeId::Binary; }
    constexpr bool IsInteger() const { return In(TypeId::Bit, TypeId::BigInt); } // bit too
    constexpr bool IsMoney() const { return In(TypeId::SmallMoney, TypeId::Money); }
    constexpr bool IsDecimal() const { return id == TypeId::Decimal; }
    constexpr bool IsExact() const { return In(TypeId::Bit, TypeId::Decimal); }
    constexpr bool IsFloat() const { return In(TypeId::Real, TypeId::Float); }
    constexpr bool IsNumber() const { return In(TypeId::Bit, TypeId::Float); }
    constexpr bool IsDate() const { return In(TypeId::Time, TypeId::DateTimeOffset); }

    Storage StoredAs() const;

    // "varchar(20)", "decimal(5, 2)", "nvarchar(max)" as in a declaration; Name is the bare word.
    std::string Declaration() const;
    std::string_view Name() const;

    // The type as one number and back: how SQL text for SQLite names types to our functions.
    int64_t Code() const;
    static Type FromCode(int64_t code);
};

// Where a type is written decides the length of a bare "varchar": 30 in CAST and CONVERT, else 1.
enum class TypePlace { Declaration, Conversion };

// The type that a name and its numbers in brackets mean: "varchar" "20", "decimal" "5" "2", "double precision".
// Type::max stands for "max". Nothing for an unknown name; an Error (2716, 2717, 1001, 2750, 2751) for numbers that the
// type doesn't take.
std::optional<Type> TypeNamed(std::string_view name, std::optional<int> first = {}, std::optional<int> second = {},
                              TypePlace place = TypePlace::Declaration);

// The places that its whole number in SQLite holds: of money 4, of an int 0.
constexpr int PlacesOf(const Type &type)
{
    return type.IsMoney() ? 4 : type.IsDecimal() ? type.scale : 0;
}

// How many digits a number of this type has when a decimal is reckoned with: int (10, 0), money (19, 4), a constant 7
// (1, 0).
Type AsDecimal(const Type &type);

// The type that both sides of a comparison, the branches of a CASE, the rows of a UNION are brought to.
// An Error (206, 402 ...) is for the binder's rules; this only knows precedence, lengths and decimal places.
Type CommonType(const Type &a, const Type &b);

// Types of + - * / % on decimals (and on exact numbers next to a decimal), cut to 38 digits by SQL Server's rules.
Type DecimalResult(char op, const Type &left, const Type &right);

// The bytes that a value takes in SQL Server: DATALENGTH; 0 for texts and binaries.
int SizeOf(const Type &type);

// What ODBC reports of a column or parameter.
struct OdbcFacts {
    int sqlType;          // SQL_VARCHAR ...: ODBC 3 numbers, SQL Server's own for time and datetimeoffset
    const char *typeName; // "varchar"
    int64_t columnSize;   // characters, digits or bytes; 0 for (max)
    int decimalDigits;
    int64_t displaySize;
    int64_t octetLength;
    int radix;          // 10, 2 or 0
    const char *prefix; // of literals: "'", "0x", "$" or ""
    const char *suffix;
    bool isUnsigned;
    bool isMoney;
    bool isCaseSensitive; // never for texts: the collation has no case
    int searchable;       // SQL_PRED_NONE 0, SQL_PRED_CHAR 1, SQL_PRED_BASIC 2, SQL_SEARCHABLE 3
    int sqlServerType;    // "type" in systypes: 39 varchar, 56 int ...
    int userType;         // "usertype" in systypes
    int xtype;            // "xtype" in systypes and syscolumns, system_type_id
};
OdbcFacts Odbc(const Type &type);

} // namespace korvelsql
