#pragma once

#include "foundation/values/Decimal.h"

#include <limits>
#include <stdexcept>

// An amount of money, exact to the ten-thousandth: up to 922,337,203,685,477.5807 on either side of zero.
//
//     Currency pay = hours * rate;          // Decimal * Currency: rounded to ten-thousandths, halves away from zero
//     pay.RoundedToCents().ToString()       // "1234.50"; JexFormatCurr(pay) gives "1,234.50"
//
// What does not fit raises std::overflow_error, a division by zero std::domain_error.
class Currency
{
public:
    constexpr Currency() = default;
    constexpr Currency(std::integral auto whole) : FUnits(WholeUnits(whole)) {}
    explicit Currency(Decimal value); // rounded to ten-thousandths
    static constexpr Currency FromTenThousandths(std::int64_t units)
    {
        Currency c;
        c.FUnits = units;
        return c;
    }
    static constexpr Currency FromCents(std::int64_t cents) { return FromTenThousandths(cents * 100); }
    static Currency FromDouble(double value) { return Currency(Decimal::FromDouble(value)); }
    static std::optional<Currency> FromText(const QString &text); // "-1234.5", blanks around it allowed; no "," or "$"

    Currency RoundedToCents() const; // halves away from zero, the same for both signs
    Decimal ToDecimal() const;
    operator Decimal() const { return ToDecimal(); }
    double ToDouble() const { return ToDecimal().ToDouble(); }
    QString ToString(int places = 2) const { return ToDecimal().ToString(places); } // "-1234.50"

    constexpr bool IsZero() const { return FUnits == 0; }
    constexpr bool IsNegative() const { return FUnits < 0; }
    Currency Abs() const { return IsNegative() ? -*this : *this; }

    Currency operator-() const { return Currency() - *this; }
    friend Currency operator+(Currency a, Currency b);
    friend Currency operator-(Currency a, Currency b);
    friend Currency operator*(Currency a, Decimal b) { return Currency(a.ToDecimal() * b); }
    friend Currency operator*(Decimal a, Currency b) { return b * a; }
    friend Currency operator/(Currency a, Decimal b) { return Currency(a.ToDecimal() / b); }
    friend Currency operator/(Currency a, std::integral auto b) { return a / Decimal(b); }
    friend Decimal operator/(Currency a, Currency b) { return a.ToDecimal() / b.ToDecimal(); }
    Currency &operator+=(Currency b) { return *this = *this + b; }
    Currency &operator-=(Currency b) { return *this = *this - b; }
    friend constexpr bool operator==(Currency, Currency) = default;
    friend constexpr auto operator<=>(Currency, Currency) = default;

private:
    static constexpr std::int64_t Unit = 10'000;
    static constexpr std::int64_t WholeUnits(std::int64_t whole)
    {
        constexpr std::int64_t most = std::numeric_limits<std::int64_t>::max() / Unit;
        return whole >= -most && whole <= most ? whole * Unit : throw std::overflow_error("Amount too large");
    }
    std::int64_t FUnits = 0; // counts 0.0001
};
