#pragma once

#include "localserver/values/Value.h"

#include <optional>
#include <string>
#include <string_view>

namespace korvelsql
{
// Exact decimals: a whole number of up to 38 digits and the places that its type gives it. Products and dividends are
// reckoned with 256 bits, so no step loses anything.

constexpr int maxDigits = 38;

Int128 PowerOfTen(int exponent); // 0 to 38

inline Int128 Magnitude(Int128 number)
{
    return number < 0 ? -number : number;
}

// False when the number has more digits than the precision allows.
bool Fits(Int128 number, int precision);

enum class Rounding { HalfAway, Cut };

// The same number with other places. Nothing when it has more than 38 digits then.
std::optional<Int128> Rescale(Int128 number, int from, int to, Rounding rounding = Rounding::HalfAway);

// Results with the places of the result's type; nothing on overflow. divisor and right side must not be 0.
std::optional<Int128> Multiply(Int128 left, Int128 right, int drop); // drops the last places, rounding
std::optional<Int128> Divide(Int128 left, Int128 right, int shift);  // left * 10^shift / right, the rest cut off

std::string DecimalText(Int128 number, int scale); // "-0.50"
double DecimalToDouble(Int128 number, int scale);
std::optional<Int128> DoubleToDecimal(double number,
                                      int scale); // rounded, from the 17 digits that tell a double from its neighbours

// Floats and their texts, with a point whatever the program's locale: a host program may have set one with commas.
std::optional<double> ParseDouble(std::string_view text); // "-1.5e3", the whole text; infinite when it is out of range
enum class DoubleForm { Short, Exponent, Plain };         // "1.5", "1.50e+00", "1.50"
std::string DoubleText(double number, DoubleForm form, int digits);

// "12", "-.5", "+1.25 " with blanks around. Nothing for other texts. digits and places as written, without leading
// zeros.
struct ParsedDecimal {
    Int128 number = 0;
    int digits = 0;
    int scale = 0;
    bool tooLong = false; // more than 38 digits
};
std::optional<ParsedDecimal> ParseDecimal(std::string_view text);

} // namespace korvelsql
