#include "localserver/values/Decimal.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <cstdlib>

namespace korvelsql
{
namespace
{
__extension__ typedef unsigned __int128 UInt128;

constexpr std::array<Int128, maxDigits + 1> powers = [] {
    std::array<Int128, maxDigits + 1> table{};
    Int128 power = 1;
    for (int i = 0; i <= maxDigits; i++) {
        table[static_cast<size_t>(i)] = power;
        if (i < maxDigits)
            power *= 10;
    }
    return table;
}();

struct Wide {
    UInt128 high = 0, low = 0;
};

Wide Product(UInt128 a, UInt128 b)
{
    constexpr UInt128 mask = ~uint64_t{0};
    const UInt128 aLow = a & mask, aHigh = a >> 64, bLow = b & mask, bHigh = b >> 64;
    const UInt128 lowLow = aLow * bLow, highLow = aHigh * bLow, lowHigh = aLow * bHigh;
    const UInt128 middle = (lowLow >> 64) + (highLow & mask) + (lowHigh & mask);
    return {aHigh * bHigh + (highLow >> 64) + (lowHigh >> 64) + (middle >> 64), (middle << 64) | (lowLow & mask)};
}

struct Quotient {
    UInt128 value = 0, rest = 0;
    bool overflow = false;
};

// Bit by bit: only for dividends beyond 128 bits, which are rare.
Quotient LongDivision(const Wide &dividend, UInt128 divisor)
{
    if (dividend.high >= divisor)
        return {0, 0, true};
    UInt128 rest = dividend.high, value = 0;
    for (int bit = 127; bit >= 0; bit--) {
        const bool carry = rest >> 127;
        rest = (rest << 1) | ((dividend.low >> bit) & 1);
        value <<= 1;
        if (carry || rest >= divisor) {
            rest -= divisor;
            value |= 1;
        }
    }
    return {value, rest, false};
}

Quotient Divided(const Wide &dividend, UInt128 divisor)
{
    if (dividend.high)
        return LongDivision(dividend, divisor);
    return {dividend.low / divisor, dividend.low % divisor, false};
}

std::optional<Int128> Signed(UInt128 magnitude, bool negative)
{
    if (magnitude >= static_cast<UInt128>(PowerOfTen(maxDigits)))
        return {};
    return negative ? -static_cast<Int128>(magnitude) : static_cast<Int128>(magnitude);
}

UInt128 Positive(Int128 number)
{
    return static_cast<UInt128>(Magnitude(number));
}

} // namespace

Int128 PowerOfTen(int exponent)
{
    return powers[static_cast<size_t>(exponent)];
}

bool Fits(Int128 number, int precision)
{
    const Int128 limit = PowerOfTen(std::min(precision, maxDigits));
    return number < limit && number > -limit;
}

std::optional<Int128> Rescale(Int128 number, int from, int to, Rounding rounding)
{
    if (to == from)
        return number;
    if (to > from) {
        const int more = to - from;
        if (more > maxDigits)
            return number == 0 ? std::optional<Int128>(0) : std::nullopt;
        if (!Fits(number, maxDigits - more))
            return {};
        return number * PowerOfTen(more);
    }
    if (from - to > maxDigits)
        return 0;
    const Int128 divisor = PowerOfTen(from - to);
    Int128 result = number / divisor;
    if (rounding == Rounding::HalfAway) {
        const Int128 rest = Magnitude(number % divisor);
        if (rest >= divisor - rest)
            result += number < 0 ? -1 : 1;
    }
    return result;
}

std::optional<Int128> Multiply(Int128 left, Int128 right, int drop)
{
    const bool negative = (left < 0) != (right < 0);
    const Wide product = Product(Positive(left), Positive(right));
    if (drop == 0)
        return product.high ? std::nullopt : Signed(product.low, negative);
    const auto divisor = static_cast<UInt128>(PowerOfTen(std::min(drop, maxDigits)));
    Quotient result = Divided(product, divisor);
    if (result.overflow)
        return {};
    if (result.rest >= divisor - result.rest)
        result.value++;
    return Signed(result.value, negative);
}

std::optional<Int128> Divide(Int128 left, Int128 right, int shift)
{
    const bool negative = (left < 0) != (right < 0);
    const UInt128 divisor = Positive(right);
    if (shift < 0) {
        const Int128 whole = left / right; // both cuts give the same as one
        return shift < -maxDigits ? Int128{0} : whole / PowerOfTen(-shift);
    }
    if (shift <= maxDigits) {
        const Quotient result = Divided(Product(Positive(left), static_cast<UInt128>(PowerOfTen(shift))), divisor);
        return result.overflow ? std::nullopt : Signed(result.value, negative);
    }
    // More places than one power holds: the rest of the first division goes on into the second.
    const Quotient first = Divided(Product(Positive(left), static_cast<UInt128>(PowerOfTen(maxDigits))), divisor);
    const int more = shift - maxDigits;
    if (first.overflow || first.value >= static_cast<UInt128>(PowerOfTen(maxDigits - more)))
        return {};
    const Quotient second = Divided(Product(first.rest, static_cast<UInt128>(PowerOfTen(more))), divisor);
    return Signed(first.value * static_cast<UInt128>(PowerOfTen(more)) + second.value, negative);
}

std::string DecimalText(Int128 number, int scale)
{
    char buffer[64];
    char *end = buffer + sizeof buffer, *at = end;
    UInt128 rest = Positive(number);
    int places = scale;
    while (rest > 0 || places >= 0) {
        if (places == 0 && scale > 0)
            *--at = '.';
        places--;
        if (rest <= UINT64_MAX) { // 64-bit division is many times faster
            uint64_t small = static_cast<uint64_t>(rest);
            *--at = static_cast<char>('0' + small % 10);
            rest = small / 10;
        } else {
            *--at = static_cast<char>('0' + static_cast<int>(rest % 10));
            rest /= 10;
        }
    }
    if (number < 0)
        *--at = '-';
    return std::string(at, end);
}

double DecimalToDouble(Int128 number, int scale)
{
    if (Fits(number, 15) && scale <= 22) // both exact: one correct rounding
        return static_cast<double>(static_cast<int64_t>(number)) / std::pow(10.0, scale);
    return ParseDouble(DecimalText(number, scale)).value_or(0);
}

std::optional<double> ParseDouble(std::string_view text)
{
    if (text.starts_with('+'))
        text.remove_prefix(1);
    if (text.empty() || text.find_first_not_of("0123456789+-.eE") != text.npos)
        return {};
    double number = 0;
    const auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (problem == std::errc::invalid_argument || end != text.data() + text.size())
        return {};
    if (problem == std::errc::result_out_of_range) { // too small for a double is zero
        const bool isSmall = text.find("e-") != text.npos || text.find("E-") != text.npos;
        return isSmall ? 0 : text.starts_with('-') ? -HUGE_VAL : HUGE_VAL;
    }
    return number;
}

std::string DoubleText(double number, DoubleForm form, int digits)
{
    char text[400];
    const auto format = form == DoubleForm::Short      ? std::chars_format::general
                        : form == DoubleForm::Exponent ? std::chars_format::scientific
                                                       : std::chars_format::fixed;
    return {text, std::to_chars(text, text + sizeof text, number, format, digits).ptr};
}

std::optional<Int128> DoubleToDecimal(double number, int scale)
{
    if (!std::isfinite(number) || std::fabs(number) >= 1e38)
        return {};
    // Digits beyond the 17th are noise of the binary form and become zeros, as in SQL Server.
    const std::string text = DoubleText(number, DoubleForm::Exponent, 16);
    const bool negative = text[0] == '-';
    const char *digits = text.c_str() + negative;
    int64_t mantissa = digits[0] - '0';
    for (int i = 0; i < 16; i++)
        mantissa = mantissa * 10 + (digits[2 + i] - '0');
    const int exponent = std::atoi(digits + 19);
    return Rescale(negative ? -mantissa : mantissa, 16 - exponent, scale);
}

std::optional<ParsedDecimal> ParseDecimal(std::string_view text)
{
    const auto isBlank = [](char c) { return c == ' ' || (c >= 9 && c <= 13); };
    while (!text.empty() && isBlank(text.front()))
        text.remove_prefix(1);
    while (!text.empty() && isBlank(text.back()))
        text.remove_suffix(1);
    ParsedDecimal parsed;
    const bool negative = !text.empty() && text.front() == '-';
    if (negative || (!text.empty() && text.front() == '+'))
        text.remove_prefix(1);
    while (!text.empty() && text.front() == ' ')
        text.remove_prefix(1);
    bool hasDigit = false, hasPoint = false;
    for (const char c : text) {
        if (c == '.' && !hasPoint) {
            hasPoint = true;
            continue;
        }
        if (c < '0' || c > '9')
            return {};
        hasDigit = true;
        if (hasPoint)
            parsed.scale++;
        if (parsed.digits == 0 && c == '0')
            continue;
        if (parsed.digits == maxDigits) {
            // Further places are rounded off, further whole digits are too many.
            if (!hasPoint)
                parsed.tooLong = true;
            else
                parsed.scale--;
            continue;
        }
        parsed.digits++;
        parsed.number = parsed.number * 10 + (c - '0');
    }
    if (!hasDigit)
        return {};
    if (negative)
        parsed.number = -parsed.number;
    return parsed;
}

} // namespace korvelsql
