#include "foundation/values/Currency.h"

namespace
{
constexpr std::int64_t UnitsPerTenThousandth = 1'000'000;

} // namespace

Currency::Currency(Decimal value)
{
    const auto units = value.Rounded(4).FUnits / UnitsPerTenThousandth;
    if (units < std::numeric_limits<std::int64_t>::min() || units > std::numeric_limits<std::int64_t>::max())
        throw std::overflow_error("Amount too large");
    FUnits = std::int64_t(units);
}

std::optional<Currency> Currency::FromText(const QString &text)
{
    const std::optional<Decimal> value = Decimal::FromText(text);
    if (!value || value->Abs() > Decimal(922'337'203'685'477))
        return {};
    return Currency(*value);
}

Currency Currency::RoundedToCents() const
{
    return Currency(ToDecimal().Rounded(2));
}

Decimal Currency::ToDecimal() const
{
    Decimal value;
    value.FUnits = Decimal::Int128(FUnits) * UnitsPerTenThousandth;
    return value;
}

Currency operator+(Currency a, Currency b)
{
    if (__builtin_add_overflow(a.FUnits, b.FUnits, &a.FUnits))
        throw std::overflow_error("Amount too large");
    return a;
}

Currency operator-(Currency a, Currency b)
{
    if (__builtin_sub_overflow(a.FUnits, b.FUnits, &a.FUnits))
        throw std::overflow_error("Amount too large");
    return a;
}
