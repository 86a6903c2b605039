#include "foundation/values/Decimal.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <stdexcept>

namespace
{
using Int128 = __int128;
using UInt128 = unsigned __int128;

[[noreturn]] void Overflow()
{
    throw std::overflow_error("The number is too large");
}

Int128 Multiply(Int128 a, Int128 b)
{
    Int128 result;
    if (__builtin_mul_overflow(a, b, &result))
        Overflow();
    return result;
}

Int128 Add(Int128 a, Int128 b)
{
    Int128 result;
    if (__builtin_add_overflow(a, b, &result))
        Overflow();
    return result;
}

UInt128 Magnitude(Int128 value)
{
    return value < 0 ? UInt128(0) - UInt128(value) : UInt128(value);
}

// Halves go away from zero, for both signs alike.
Int128 DivideRounded(Int128 dividend, Int128 divisor)
{
    if (divisor == 0)
        throw std::domain_error("Division by zero");
    const UInt128 size = Magnitude(divisor);
    const UInt128 rest = Magnitude(dividend % divisor);
    const Int128 quotient = dividend / divisor;
    if (rest < size - rest)
        return quotient;
    return Add(quotient, (dividend < 0) == (divisor < 0) ? 1 : -1);
}

std::int64_t PowerOfTen(int exponent)
{
    std::int64_t power = 1;
    while (exponent-- > 0)
        power *= 10;
    return power;
}

} // namespace

Decimal Decimal::FromDouble(double value)
{
    // Fifteen digits are what a double keeps of any decimal number: 0.1 + 0.2 is meant as 0.3.
    if (!std::isfinite(value) || std::fabs(value) >= 1e28)
        Overflow();
    const int places = value == 0 ? 0 : 14 - int(std::floor(std::log10(std::fabs(value))));
    const auto text = QString::number(value, 'f', std::clamp(places, 0, 300));
    return FromText(text).value();
}

std::optional<Decimal> Decimal::FromText(const QString &text)
{
    const QString trimmed = text.trimmed();
    const bool negative = trimmed.startsWith(u'-');
    Int128 units = 0;
    int places = -1; // digits behind the point, -1 before it
    bool hasDigits = false;
    for (qsizetype i = negative || trimmed.startsWith(u'+') ? 1 : 0; i < trimmed.size(); ++i) {
        const char16_t character = trimmed[i].unicode();
        if (character == u'.' && places < 0) {
            places = 0;
            continue;
        }
        if (character < u'0' || character > u'9')
            return {};
        hasDigits = true;
        if (places == Places) { // the first digit that has no place decides the rounding, the others nothing
            if (character >= u'5' && __builtin_add_overflow(units, 1, &units))
                return {};
            ++places;
        }
        if (places > Places)
            continue;
        if (__builtin_mul_overflow(units, 10, &units) || __builtin_add_overflow(units, character - u'0', &units))
            return {};
        if (places >= 0)
            ++places;
    }
    if (!hasDigits || __builtin_mul_overflow(units, Int128(PowerOfTen(Places - std::clamp(places, 0, Places))), &units))
        return {};
    Decimal result;
    result.FUnits = negative ? -units : units;
    return result;
}

Decimal Decimal::Rounded(int places) const
{
    if (places >= Places)
        return *this;
    Decimal result;
    const std::int64_t step = PowerOfTen(Places - std::max(places, 0));
    result.FUnits = Multiply(DivideRounded(FUnits, step), step);
    return result;
}

double Decimal::ToDouble() const
{
    return ToString().toDouble(); // the nearest one, which a division of two rounded doubles may miss
}

QString Decimal::ToString() const
{
    QString text = ToString(Places);
    while (text.endsWith(u'0'))
        text.chop(1);
    if (text.endsWith(u'.'))
        text.chop(1);
    return text;
}

QString Decimal::ToString(int places) const
{
    places = std::clamp(places, 0, Places);
    UInt128 digits = Magnitude(Rounded(places).FUnits) / UInt128(PowerOfTen(Places - places));
    const bool negative = IsNegative() && digits != 0;
    QString text;
    for (int i = 0; digits != 0 || i <= places; ++i) {
        if (i == places && places > 0)
            text.prepend(u'.');
        text.prepend(QChar(u'0' + int(digits % 10)));
        digits /= 10;
    }
    return negative ? u'-' + text : text;
}

Decimal Decimal::operator-() const
{
    return Decimal() - *this;
}

Decimal operator+(Decimal a, Decimal b)
{
    a.FUnits = Add(a.FUnits, b.FUnits);
    return a;
}

Decimal operator-(Decimal a, Decimal b)
{
    if (__builtin_sub_overflow(a.FUnits, b.FUnits, &a.FUnits))
        Overflow();
    return a;
}

Decimal operator*(Decimal a, Decimal b)
{
    // Whole numbers and fractions apart, so that the product of two large factors needs no wider number.
    const Int128 whole = b.FUnits / Decimal::Unit;
    const Int128 fraction = b.FUnits % Decimal::Unit;
    const Int128 aWhole = a.FUnits / Decimal::Unit;
    const Int128 aFraction = a.FUnits % Decimal::Unit;
    Decimal product;
    product.FUnits = Add(Multiply(a.FUnits, whole), Multiply(aWhole, fraction));
    // All parts have the sign of the product: only the last one is rounded, and rounding it rounds the whole.
    product.FUnits = Add(product.FUnits, DivideRounded(aFraction * fraction, Decimal::Unit));
    return product;
}

Decimal operator/(Decimal a, Decimal b)
{
    if (b.IsZero())
        throw std::domain_error("Division by zero");
    Decimal quotient;
    Int128 dividend;
    if (!__builtin_mul_overflow(a.FUnits, Int128(Decimal::Unit), &dividend)) {
        quotient.FUnits = DivideRounded(dividend, b.FUnits);
        return quotient;
    }
    // Long division: the whole part, then one decimal place after the other.
    quotient.FUnits = a.FUnits / b.FUnits;
    Int128 rest = a.FUnits % b.FUnits;
    for (int place = 0; place < Decimal::Places; ++place) {
        rest = Multiply(rest, 10);
        quotient.FUnits = Add(Multiply(quotient.FUnits, 10), rest / b.FUnits);
        rest %= b.FUnits;
    }
    quotient.FUnits = Add(quotient.FUnits, DivideRounded(rest, b.FUnits));
    return quotient;
}
