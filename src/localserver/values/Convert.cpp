#include "localserver/values/DateTime.h"
#include "localserver/values/Decimal.h"
#include "localserver/values/Error.h"
#include "localserver/values/Guid.h"
#include "localserver/values/Text.h"
#include "localserver/values/Value.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <limits>

namespace korvelsql
{
namespace
{
std::string NameOf(const Type &type)
{
    return type.id == TypeId::Decimal ? "numeric" : std::string(type.Name());
}

Error OverflowError(const Type &from, const Type &to)
{
    const bool isNamed = from.IsExact() && !from.IsMoney() && !to.IsInteger();
    const std::string source = isNamed ? NameOf(from) : "expression";
    return Error(8115, "Arithmetic overflow error converting " + source + " to data type " + NameOf(to) + ".", 16, 2);
}

// NULL where the session asks for no error on overflow.
Value Overflow(const Type &to, Settings &settings, Error error)
{
    if (!settings.OverflowIsNull())
        throw error;
    settings.overflowed = true;
    return Value(to);
}

Error ConversionFailed(const Value &value, const Type &to)
{
    return Error(245, "Conversion failed when converting the " + NameOf(value.GetType()) + " value '" + value.Bytes() +
                          "' to data type " + NameOf(to) + ".");
}

Error ErrorConverting(const Type &from, const Type &to)
{
    return Error(8114, "Error converting data type " + NameOf(from) + " to " + NameOf(to) + ".", 16, 5);
}

struct Range {
    int64_t lowest, highest;
};

Range RangeOf(TypeId id)
{
    switch (id) {
    case TypeId::Bit:
        return {0, 1};
    case TypeId::TinyInt:
        return {0, 255};
    case TypeId::SmallInt:
        return {-32768, 32767};
    case TypeId::Int:
    case TypeId::SmallMoney:
        return {std::numeric_limits<int32_t>::min(), std::numeric_limits<int32_t>::max()};
    default:
        return {std::numeric_limits<int64_t>::min(), std::numeric_limits<int64_t>::max()};
    }
}

bool Holds(const Type &type, Int128 number)
{
    if (type.IsDecimal())
        return Fits(number, type.precision);
    const Range range = RangeOf(type.id);
    return number >= range.lowest && number <= range.highest;
}

std::string_view Trimmed(std::string_view text)
{
    const auto isBlank = [](char c) { return c == ' ' || (c >= 9 && c <= 13) || c == 0; };
    while (!text.empty() && isBlank(text.front()))
        text.remove_prefix(1);
    while (!text.empty() && isBlank(text.back()))
        text.remove_suffix(1);
    return text;
}

// ---- Numbers from texts ----

Value TextToInteger(const Value &value, const Type &to, Settings &settings)
{
    std::string_view text = Trimmed(value.Bytes());
    if (to.id == TypeId::Bit) {
        const std::string word = Lower(text);
        if (word == "true" || word == "false")
            return Value::Number(to, word == "true");
    }
    const bool isNegative = !text.empty() && text.front() == '-';
    if (isNegative || (!text.empty() && text.front() == '+'))
        text.remove_prefix(1);
    text = WithoutLeadingBlanks(text);
    Int128 number = 0;
    bool isTooLong = false;
    for (const char c : text) {
        if (c < '0' || c > '9')
            throw to.id == TypeId::BigInt ? ErrorConverting(value.GetType(), to) : ConversionFailed(value, to);
        number = number * 10 + (c - '0');
        isTooLong = isTooLong || number > Int128{std::numeric_limits<int64_t>::max()} + 1;
        if (isTooLong)
            number = 1;
    }
    if (isNegative)
        number = -number;
    if (to.id == TypeId::Bit)
        return Value::Number(to, number != 0 || isTooLong);
    if (!isTooLong && Holds(to, number))
        return Value::Number(to, number);
    if (to.id == TypeId::BigInt)
        return Overflow(to, settings, OverflowError(value.GetType(), to));
    const std::string start =
        "The conversion of the " + NameOf(value.GetType()) + " value '" + value.Bytes() + "' overflowed an ";
    if (to.id == TypeId::Int)
        return Overflow(to, settings, Error(248, start + "int column."));
    return Overflow(
        to, settings,
        Error(244, start + (to.id == TypeId::TinyInt ? "INT1" : "INT2") + " column. Use a larger integer column."));
}

} // namespace

bool IsCurrency(char32_t c)
{
    constexpr std::array<std::pair<char32_t, char32_t>, 12> signs = {{{'$', '$'},
                                                                      {'\\', '\\'},
                                                                      {0xA2, 0xA5},
                                                                      {0x9F2, 0x9F3},
                                                                      {0xE3F, 0xE3F},
                                                                      {0x17DB, 0x17DB},
                                                                      {0x20A0, 0x20B1},
                                                                      {0xFDFC, 0xFDFC},
                                                                      {0xFE69, 0xFE69},
                                                                      {0xFF04, 0xFF04},
                                                                      {0xFFE0, 0xFFE1},
                                                                      {0xFFE5, 0xFFE6}}};
    return std::ranges::any_of(signs, [c](const auto &range) { return c >= range.first && c <= range.second; });
}

namespace
{
// The digits of a money text, with its sign, without currency and commas. Nothing when it is no money.
std::optional<std::string> MoneyDigits(std::string_view text)
{
    std::string digits = "0", sign;
    if (text.starts_with('(') && text.ends_with(')') && text.size() > 2) { // as accountants write it
        text = text.substr(1, text.size() - 2);
        sign = "-";
    }
    bool hasCurrency = false, hasDigit = false, hasPoint = false;
    for (size_t at = 0; at < text.size();) {
        const char32_t c = NextCharacter(text, at);
        if (c == ' ' && !hasDigit)
            continue;
        if ((c == '-' || c == '+') && sign.empty() && !hasDigit && !hasPoint)
            sign = static_cast<char>(c);
        else if (IsCurrency(c) && !hasCurrency && !hasDigit && !hasPoint)
            hasCurrency = true;
        else if (c >= '0' && c <= '9')
            digits += static_cast<char>(c), hasDigit = true;
        else if (c == '.' && !hasPoint)
            digits += '.', hasPoint = true;
        else if (c != ',' || hasPoint)
            return {};
    }
    return sign + digits;
}

Value TextToMoney(const Value &value, const Type &to, Settings &settings)
{
    const auto digits = MoneyDigits(Trimmed(value.Bytes()));
    const bool isSmall = to.id == TypeId::SmallMoney;
    if (!digits) {
        throw Error(isSmall ? 293 : 235, std::string("Cannot convert ") +
                                             (isSmall ? "char value to smallmoney" : "a char value to money") +
                                             ". The char value has incorrect syntax.");
    }
    const auto parsed = ParseDecimal(*digits);
    const auto number = parsed && !parsed->tooLong ? Rescale(parsed->number, parsed->scale, 4) : std::nullopt;
    if (number && Holds(to, *number))
        return Value::Number(to, *number);
    return Overflow(to, settings,
                    Error(isSmall ? 294 : 236, "The conversion from char data type to " + NameOf(to) +
                                                   " data type resulted in a " + NameOf(to) + " overflow error."));
}

Value TextToDecimal(const Value &value, const Type &to, Settings &settings)
{
    const auto parsed = ParseDecimal(value.Bytes());
    if (!parsed)
        throw ErrorConverting(value.GetType(), to);
    const auto number = parsed->tooLong ? std::nullopt : Rescale(parsed->number, parsed->scale, to.scale);
    if (number && Holds(to, *number))
        return Value::Number(to, *number);
    return Overflow(to, settings,
                    Error(8115,
                          "Arithmetic overflow error converting " + NameOf(value.GetType()) + " to data type numeric.",
                          16, 8));
}

Value TextToFloat(const Value &value, const Type &to)
{
    const std::string text(Trimmed(value.Bytes()));
    if (text.empty())
        return Value::Float(0, to);
    if (text.find_first_not_of("0123456789+-.eEdD") != std::string::npos)
        throw ErrorConverting(value.GetType(), to);
    std::string plain = text;
    std::ranges::replace_if(
        plain, [](char c) { return c == 'd' || c == 'D'; }, 'e');
    const auto number = ParseDouble(plain);
    if (!number)
        throw ErrorConverting(value.GetType(), to);
    if (!std::isfinite(*number) || (to.id == TypeId::Real && std::fabs(*number) > std::numeric_limits<float>::max()))
        throw OverflowError(value.GetType(), to);
    return Value::Float(*number, to);
}

// ---- Numbers from other types ----

Int128 BinaryNumber(std::string_view bytes, size_t size)
{
    if (bytes.size() > size)
        bytes.remove_prefix(bytes.size() - size);
    Int128 number = 0;
    for (const char byte : bytes)
        number = number << 8 | static_cast<uint8_t>(byte);
    if (bytes.size() == size && size < 16 && size > 1 && (bytes[0] & 0x80))
        number -= Int128{1} << (size * 8);
    return number;
}

// Days since 1900 of a datetime, as an exact number.
Value DaysToExact(const Value &value, const Type &to, Settings &settings)
{
    const Int128 units = value.Number();
    if (to.IsInteger()) {
        const Int128 shifted = units + unitsPerDay / 2; // rounded up after noon
        const Int128 days = shifted / unitsPerDay - (shifted % unitsPerDay < 0);
        return Convert(Value::Number(TypeId::BigInt, days), to, settings);
    }
    const double days = static_cast<double>(value.Int64()) / static_cast<double>(unitsPerDay);
    return Convert(Value::Float(days), to, settings);
}

Value ToExact(const Value &value, const Type &to, Settings &settings)
{
    const Type &from = value.GetType();
    if (from.IsText()) {
        return to.IsDecimal() ? TextToDecimal(value, to, settings)
               : to.IsMoney() ? TextToMoney(value, to, settings)
                              : TextToInteger(value, to, settings);
    }
    if (from.IsDate())
        return DaysToExact(value, to, settings);
    if (from.IsBinary()) {
        if (to.IsDecimal())
            throw ErrorConverting(from, to);
        const Int128 number = BinaryNumber(value.Bytes(), static_cast<size_t>(SizeOf(to)));
        return Value::Number(to, to.id == TypeId::Bit ? Int128{number != 0} : number);
    }
    if (to.id == TypeId::Bit)
        return Value::Number(to, from.IsFloat() ? value.Float() != 0 : value.Number() != 0);

    std::optional<Int128> number;
    if (from.IsFloat()) {
        if (to.IsInteger())
            number = std::fabs(value.Float()) < 9.3e18 ? std::optional<Int128>(static_cast<Int128>(value.Float()))
                                                       : std::nullopt;
        else
            number = DoubleToDecimal(value.Float(), PlacesOf(to));
    } else {
        // Money is rounded into an int, a decimal is cut.
        const bool cuts = to.IsInteger() && from.IsDecimal();
        number = Rescale(value.Number(), PlacesOf(from), PlacesOf(to), cuts ? Rounding::Cut : Rounding::HalfAway);
    }
    if (number && Holds(to, *number))
        return Value::Number(to, *number);
    if (from.IsFloat() && to.IsInteger()) {
        const std::string text = DoubleText(value.Float(), DoubleForm::Plain, 6);
        return Overflow(
            to, settings,
            Error(232, "Arithmetic overflow error for type " + NameOf(to) + ", value = " + text + ".", 16, 3));
    }
    if (from.IsInteger() && (to.id == TypeId::TinyInt || to.id == TypeId::SmallInt)) {
        return Overflow(to, settings,
                        Error(220,
                              "Arithmetic overflow error for data type " + NameOf(to) +
                                  ", value = " + std::to_string(value.Int64()) + ".",
                              16, 2));
    }
    return Overflow(to, settings, OverflowError(from.id == TypeId::BigInt ? Type(TypeId::Money) : from, to));
}

Value ToFloat(const Value &value, const Type &to)
{
    const Type &from = value.GetType();
    if (from.IsText())
        return TextToFloat(value, to);
    if (from.IsFloat()) {
        if (to.id == TypeId::Real && std::fabs(value.Float()) > std::numeric_limits<float>::max())
            throw OverflowError(from, to);
        return Value::Float(value.Float(), to);
    }
    if (from.IsDate())
        return Value::Float(static_cast<double>(value.Int64()) / static_cast<double>(unitsPerDay), to);
    if (from.IsBinary())
        throw ErrorConverting(from, to);
    return Value::Float(DecimalToDouble(value.Number(), PlacesOf(from)), to);
}

// ---- Dates ----

Value ToDate(const Value &value, const Type &to, Settings &settings, std::optional<int> style)
{
    const Type &from = value.GetType();
    const bool isOld = to.id == TypeId::DateTime || to.id == TypeId::SmallDateTime;
    const auto outOfRange = [&](const Type &source) {
        if (to.id == TypeId::SmallDateTime && source.id == TypeId::DateTime) {
            return Error(
                298,
                "The conversion from datetime data type to smalldatetime data type resulted in a smalldatetime overflow error.");
        }
        return Error(242,
                     "The conversion of a " + NameOf(source) + " data type to a " + NameOf(to) +
                         " data type resulted in an out-of-range value.",
                     16, 3);
    };
    if (from.IsText()) {
        if (style && !IsDateStyle(*style))
            throw Error(281, std::to_string(*style) + " is not a valid style number when converting from " +
                                 NameOf(from) + " to " + NameOf(to) + ".");
        const ParsedMoment parsed = ParseMoment(value.Bytes(), to, settings, style);
        if (parsed.problem == DateProblem::Syntax && to.id == TypeId::SmallDateTime)
            throw Error(295, "Conversion failed when converting character string to smalldatetime data type.", 16, 3);
        if (parsed.problem == DateProblem::Syntax || (parsed.problem && !isOld))
            throw Error(241, "Conversion failed when converting date and/or time from character string.");
        const auto result = parsed.problem ? std::nullopt : FromMoment(parsed.moment, to);
        return result ? *result : throw outOfRange(from);
    }
    if (from.IsDate()) {
        if (isOld && (from.id == TypeId::DateTime || from.id == TypeId::SmallDateTime) && to.id == TypeId::DateTime)
            return Value::Number(to, value.Number());
        const auto result = FromMoment(MomentOf(value), to);
        return result ? *result : throw outOfRange(from);
    }
    if (from.IsBinary()) {
        // Days and units, four bytes each, as far as they make a date.
        const Int128 number = BinaryNumber(value.Bytes(), 8);
        const int64_t day = day1900 + static_cast<int64_t>(number >> 32),
                      units = static_cast<int64_t>(number & 0xFFFFFFFF);
        const auto date = units < unitsPerDay ? FromMoment({day, 0, 0}, TypeId::DateTime) : std::nullopt;
        const auto result =
            date ? FromMoment(MomentOf(Value::Number(TypeId::DateTime, date->Number() + units)), to) : date;
        return result ? *result : throw outOfRange(from);
    }
    std::optional<Value> result;
    if (from.IsInteger()) {
        const int64_t days = std::clamp<int64_t>(value.Int64(), -10'000'000, 10'000'000);
        result = FromMoment({day1900 + days, 0, 0}, to);
    } else {
        const double days = from.IsFloat() ? value.Float() : DecimalToDouble(value.Number(), PlacesOf(from));
        if (std::fabs(days) < 1e7) {
            const auto units = static_cast<int64_t>(std::floor(days * static_cast<double>(unitsPerDay) + 0.5));
            result = FromMoment(MomentOf(Value::Number(TypeId::DateTime, units)), to);
        }
    }
    return result ? *result : Overflow(to, settings, OverflowError(TypeId::Money, to));
}

// ---- Texts ----

std::string HexText(std::string_view bytes)
{
    std::string text;
    for (const char byte : bytes) {
        char digits[3];
        std::snprintf(digits, sizeof digits, "%02X", static_cast<unsigned>(static_cast<uint8_t>(byte)));
        text += digits;
    }
    return text;
}

std::string FloatText(double number, int style)
{
    std::string result = style == 0 ? DoubleText(number, DoubleForm::Short, 6)
                                    : DoubleText(number, DoubleForm::Exponent,
                                                 style == 1   ? 7
                                                 : style == 2 ? 15
                                                              : 16);
    // Exponents have three digits.
    if (const size_t e = result.find('e'); e != std::string::npos && result.size() - e == 4)
        result.insert(e + 2, "0");
    return result == "-0" ? "0" : result;
}

std::string MoneyText(Int128 number, int style)
{
    const int places = style == 2 || style == 126 ? 4 : 2;
    std::string text = DecimalText(*Rescale(number, 4, places), places);
    if (style == 1) {
        const size_t first = text[0] == '-';
        for (size_t at = text.find('.'); at > first + 3; at -= 3)
            text.insert(at - 3, ",");
    }
    return text;
}

// A number's text that doesn't fit its type.
Value TooNarrow(const Value &value, const Type &to, Settings &settings)
{
    const Type &from = value.GetType();
    if (from.IsInteger() && from.id != TypeId::BigInt && !to.IsUnicode())
        return Convert(Value::Text("*"), to, settings);
    if (from.IsMoney())
        throw Error(234, "There is insufficient result space to convert a money value to " + NameOf(to) + ".", 16, 2);
    if (from.id == TypeId::UniqueIdentifier)
        throw Error(8170, "Insufficient result space to convert uniqueidentifier value to char.", 16, 2);
    return Overflow(to, settings, OverflowError(from, to));
}

Value FitText(std::string text, const Type &to)
{
    if (to.length != Type::max && to.In(TypeId::Char, TypeId::NVarChar)) {
        const auto length = static_cast<size_t>(to.length);
        const bool mayBeLonger = text.size() > length;
        if (mayBeLonger)
            text.resize(OffsetOf(text, to.length));
        if (to.IsFixed()) {
            const size_t count =
                mayBeLonger || !IsAscii(text) ? static_cast<size_t>(CharacterCount(text)) : text.size();
            text.append(length - count, ' ');
        }
    }
    return Value::Bytes(to, std::move(text));
}

Value ToText(const Value &value, const Type &to, Settings &settings, std::optional<int> style)
{
    const Type &from = value.GetType();
    if (from.IsText()) {
        if (from.IsUnicode() && !to.IsUnicode() && !IsAscii(value.Bytes())) {
            if (auto narrowed = Narrowed(value.Bytes()))
                return FitText(std::move(*narrowed), to);
        }
        return FitText(value.Bytes(), to);
    }
    const int number = style.value_or(0);
    if (from.IsBinary()) {
        if (number == 1 || number == 2)
            return FitText((number == 1 ? "0x" : "") + HexText(value.Bytes()), to);
        return FitText(to.IsUnicode() ? FromUtf16Bytes(value.Bytes()) : FromCodePageBytes(value.Bytes()), to);
    }
    if (from.IsDate()) {
        auto text = FormatMoment(value, style);
        if (!text) {
            throw Error(281, std::to_string(number) + " is not a valid style number when converting from " +
                                 NameOf(from) + " to a character string.");
        }
        return FitText(std::move(*text), to);
    }
    std::string text;
    if (from.id == TypeId::UniqueIdentifier)
        text = GuidText(value.Bytes());
    else if (from.IsFloat())
        text = FloatText(value.Float(), number);
    else if (from.IsMoney())
        text = MoneyText(value.Number(), number);
    else
        text = DecimalText(value.Number(), PlacesOf(from));
    const bool hasLimit = to.In(TypeId::Char, TypeId::NVarChar) && to.length != Type::max;
    if (hasLimit && text.size() > static_cast<size_t>(to.length))
        return TooNarrow(value, to, settings);
    return FitText(std::move(text), to);
}

// ---- Binaries ----

std::optional<std::string> BytesOfHex(std::string_view text, int style)
{
    if (style == 1) {
        if (text.size() < 2 || text[0] != '0' || (text[1] | 32) != 'x')
            return {};
        text.remove_prefix(2);
    }
    if (text.size() % 2 || text.find_first_not_of("0123456789abcdefABCDEF") != std::string_view::npos)
        return {};
    std::string bytes;
    for (size_t at = 0; at < text.size(); at += 2)
        bytes += static_cast<char>(std::strtol(std::string(text.substr(at, 2)).c_str(), nullptr, 16));
    return bytes;
}

std::string NumberBytes(Int128 number, size_t size)
{
    std::string bytes(size, '\0');
    for (size_t i = size; i-- > 0; number >>= 8)
        bytes[i] = static_cast<char>(number & 0xFF);
    return bytes;
}

std::string BytesOf(const Value &value)
{
    const Type &from = value.GetType();
    if (from.IsFloat()) {
        uint64_t bits = 0;
        if (from.id == TypeId::Real) {
            const auto single = static_cast<float>(value.Float());
            uint32_t small = 0;
            std::memcpy(&small, &single, sizeof small);
            bits = small;
        } else {
            const double number = value.Float();
            std::memcpy(&bits, &number, sizeof bits);
        }
        return NumberBytes(bits, static_cast<size_t>(SizeOf(from)));
    }
    if (from.IsDecimal()) {
        // Digits, places, a zero, the sign, then the number with its lowest byte first.
        const size_t size = from.precision <= 9 ? 4 : from.precision <= 19 ? 8 : from.precision <= 28 ? 12 : 16;
        std::string number = NumberBytes(Magnitude(value.Number()), size);
        std::ranges::reverse(number);
        return std::string{static_cast<char>(from.precision), static_cast<char>(from.scale), '\0',
                           static_cast<char>(value.Number() >= 0)} +
               number;
    }
    if (from.id == TypeId::DateTime || from.id == TypeId::SmallDateTime) {
        const int64_t units = value.Int64();
        const int64_t days = units / unitsPerDay - (units % unitsPerDay < 0);
        if (from.id == TypeId::SmallDateTime)
            return NumberBytes(days, 2) + NumberBytes(units % unitsPerDay / 18000, 2);
        return NumberBytes(days, 4) + NumberBytes(units - days * unitsPerDay, 4);
    }
    return NumberBytes(value.Number(), static_cast<size_t>(SizeOf(from)));
}

Value ToBinary(const Value &value, const Type &to, std::optional<int> style)
{
    const Type &from = value.GetType();
    const bool hasLimit = to.In(TypeId::Binary, TypeId::VarBinary) || to.id == TypeId::Timestamp;
    const size_t length = !hasLimit || to.length == Type::max ? std::string::npos
                          : to.id == TypeId::Timestamp        ? 8
                                                              : static_cast<size_t>(to.length);
    const bool pads = to.id == TypeId::Binary || to.id == TypeId::Timestamp;
    std::string bytes;
    if (from.IsText() || from.IsBinary() || from.id == TypeId::UniqueIdentifier) {
        if (from.IsText() && style && *style != 0) {
            auto parsed = BytesOfHex(value.Bytes(), *style);
            if (!parsed)
                throw ErrorConverting(from, to);
            bytes = std::move(*parsed);
        } else {
            bytes = !from.IsText()     ? value.Bytes()
                    : from.IsUnicode() ? Utf16Bytes(value.Bytes())
                                       : CodePageBytes(value.Bytes());
        }
        if (bytes.size() > length || pads)
            bytes.resize(length);
    } else {
        // Numbers keep their last bytes.
        bytes = BytesOf(value);
        if (bytes.size() > length)
            bytes.erase(0, bytes.size() - length);
        else if (pads)
            bytes.insert(0, length - bytes.size(), '\0');
    }
    return Value::Bytes(to, std::move(bytes));
}

Value ToGuid(const Value &value, const Type &to)
{
    if (value.GetType().IsText()) {
        if (auto bytes = ParseGuid(value.Bytes()))
            return Value::Bytes(to, std::move(*bytes));
        throw Error(8169, "Conversion failed when converting from a character string to uniqueidentifier.", 16, 2);
    }
    std::string bytes = value.Bytes();
    bytes.resize(16);
    return Value::Bytes(to, std::move(bytes));
}

} // namespace

Value Convert(const Value &value, const Type &to, Settings &settings, std::optional<int> style)
{
    if (value.IsNull())
        return Value(to);
    if (to.IsNull())
        return value;
    if (to.IsText())
        return ToText(value, to, settings, style);
    if (to.IsExact())
        return ToExact(value, to, settings);
    if (to.IsDate())
        return ToDate(value, to, settings, style);
    if (to.IsFloat())
        return ToFloat(value, to);
    if (to.IsBinary())
        return ToBinary(value, to, style);
    return ToGuid(value, to);
}

std::string Value::ToString() const
{
    if (isNull)
        return {};
    if (type.IsText())
        return bytes;
    Settings settings;
    return Convert(*this, Type(TypeId::VarChar, Type::max), settings).Bytes();
}

} // namespace korvelsql
