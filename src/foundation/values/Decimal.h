#pragma once

#include <QString>
#include <compare>
#include <concepts>
#include <cstdint>
#include <optional>

// An exact decimal number: 28 digits before the point and 10 behind it. For rates, hours, percentages and whatever else
// has more places than money. Sums and differences are exact; a product or a quotient is rounded in its tenth place,
// halves away from zero. What does not fit raises std::overflow_error, a division by zero std::domain_error.
class Decimal
{
public:
    static constexpr int Places = 10;

    constexpr Decimal() = default;
    constexpr Decimal(std::integral auto whole) : FUnits(Int128(Unit) * whole) {}
    static Decimal FromDouble(double value);                     // the nearest number of at most 15 digits
    static std::optional<Decimal> FromText(const QString &text); // "-1234.5", blanks around it allowed; no "," or "$"

    Decimal Rounded(int places) const; // halves away from zero
    double ToDouble() const;
    QString ToString() const;           // "-1234.5": no thousands separators, no zeros at the end
    QString ToString(int places) const; // "-1234.50": rounded, with exactly so many places

    constexpr bool IsZero() const { return FUnits == 0; }
    constexpr bool IsNegative() const { return FUnits < 0; }
    Decimal Abs() const { return IsNegative() ? -*this : *this; }

    Decimal operator-() const;
    friend Decimal operator+(Decimal a, Decimal b);
    friend Decimal operator-(Decimal a, Decimal b);
    friend Decimal operator*(Decimal a, Decimal b);
    friend Decimal operator/(Decimal a, Decimal b);
    Decimal &operator+=(Decimal b) { return *this = *this + b; }
    Decimal &operator-=(Decimal b) { return *this = *this - b; }
    friend constexpr bool operator==(Decimal, Decimal) = default;
    friend constexpr auto operator<=>(Decimal a, Decimal b) { return a.FUnits <=> b.FUnits; }

private:
    using Int128 = __int128;
    static constexpr std::int64_t Unit = 10'000'000'000;
    Int128 FUnits = 0; // counts 0.0000000001

    friend class Currency;
};
