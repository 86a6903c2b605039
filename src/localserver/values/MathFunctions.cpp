#include "localserver/values/Decimal.h"
#include "localserver/values/SqliteFunction.h"

#include <openssl/rand.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <numbers>

namespace korvelsql
{
namespace
{
// ---- Inside SQLite ----

void ResultExact(sqlite3_context *context, std::optional<Int128> number, const Type &type)
{
    const bool isInt = type.id == TypeId::Int;
    const Int128 most = isInt ? std::numeric_limits<int32_t>::max() : std::numeric_limits<int64_t>::max();
    const bool fits =
        number && (type.IsDecimal() ? Fits(*number, type.precision) : *number <= most && *number >= -most - 1);
    if (fits)
        Value::Number(type, *number).Result(context);
    else
        ResultOverflow(context, type.IsDecimal() ? "numeric" : type.Name());
}

void ResultFloat(sqlite3_context *context, double number)
{
    if (std::isnan(number))
        throw Error(3623, "An invalid floating point operation occurred.");
    if (std::isinf(number))
        ResultOverflow(context, "float");
    else
        sqlite3_result_double(context, number);
}

double RoundFloat(double number, int places, bool cuts)
{
    const double unit = std::pow(10.0, std::abs(places));
    const auto whole = [&](double x) { return cuts ? std::trunc(x) : std::round(x); };
    const double scaled = places >= 0 ? number * unit : number / unit;
    if (!std::isfinite(scaled) || std::fabs(scaled) > 1e17)
        return places >= 0 ? number : 0; // no digits to round off
    return places >= 0 ? whole(scaled) / unit : whole(scaled) * unit;
}

// number, places, cut instead of round, type
void Round(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 3))
        return;
    const Type type = Type::FromCode(sqlite3_value_int64(values[3]));
    const int places = static_cast<int>(std::clamp<int64_t>(sqlite3_value_int64(values[1]), -400, 400));
    const bool cuts = sqlite3_value_int64(values[2]) != 0;
    if (type.IsFloat()) {
        ResultFloat(context, RoundFloat(sqlite3_value_double(values[0]), places, cuts));
        return;
    }
    const Int128 number = Value::From(values[0], type).Number();
    const int scale = PlacesOf(type);
    if (places >= scale) {
        ResultExact(context, number, type);
        return;
    }
    if (scale - places > maxDigits) {
        ResultExact(context, 0, type);
        return;
    }
    const Int128 rounded = *Rescale(number, scale, places, cuts ? Rounding::Cut : Rounding::HalfAway);
    ResultExact(context, Rescale(rounded, places, scale), type);
}

enum class Toward { Up, Down };

// To a whole number; the result of a decimal has no places.
template <Toward direction> void Whole(sqlite3_context *context, int, sqlite3_value **values)
{
    if (IsNull(values[0]))
        return;
    const Type type = Type::FromCode(sqlite3_value_int64(values[1]));
    if (type.IsFloat()) {
        const double number = sqlite3_value_double(values[0]);
        sqlite3_result_double(context, direction == Toward::Up ? std::ceil(number) : std::floor(number));
        return;
    }
    const Int128 number = Value::From(values[0], type).Number(), unit = PowerOfTen(PlacesOf(type));
    Int128 whole = number / unit;
    if (number % unit != 0 && (number > 0) == (direction == Toward::Up))
        whole += direction == Toward::Up ? 1 : -1;
    if (type.IsMoney())
        ResultExact(context, whole * unit, type);
    else
        ResultExact(context, whole, type.IsDecimal() ? Type::Decimal(type.precision, 0) : type);
}

void Absolute(sqlite3_context *context, int, sqlite3_value **values)
{
    if (IsNull(values[0]))
        return;
    const Type type = Type::FromCode(sqlite3_value_int64(values[1]));
    if (type.IsFloat())
        sqlite3_result_double(context, std::fabs(sqlite3_value_double(values[0])));
    else
        ResultExact(context, Magnitude(Value::From(values[0], type).Number()), type);
}

void SignOf(sqlite3_context *context, int, sqlite3_value **values)
{
    if (IsNull(values[0]))
        return;
    const Type type = Type::FromCode(sqlite3_value_int64(values[1]));
    if (type.IsFloat()) {
        const double number = sqlite3_value_double(values[0]);
        sqlite3_result_double(context, (number > 0) - (number < 0));
        return;
    }
    const Int128 number = Value::From(values[0], type).Number(), unit = PowerOfTen(PlacesOf(type));
    const Type result = type.IsDecimal() ? Type::Decimal(maxDigits, type.scale) : type;
    ResultExact(context, number > 0 ? unit : number < 0 ? -unit : 0, result);
}

// An exact base with a whole exponent stays exact as long as its digits do.
std::optional<Int128> ExactPower(Int128 base, int scale, int64_t exponent)
{
    Int128 power = PowerOfTen(scale);
    for (int64_t i = 0; i < exponent; i++) {
        const auto next = Multiply(power, base, 0);
        if (!next || !Fits(*next, maxDigits))
            return {};
        power = *next;
    }
    // power has scale * (exponent + 1) places by now
    return Rescale(power, static_cast<int>(scale * (exponent + 1)), scale);
}

void Power(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 2))
        return;
    const Type type = Type::FromCode(sqlite3_value_int64(values[2]));
    const double exponent = sqlite3_value_double(values[1]);
    if (type.IsFloat()) {
        ResultFloat(context, std::pow(sqlite3_value_double(values[0]), exponent));
        return;
    }
    const Int128 base = Value::From(values[0], type).Number();
    const int scale = PlacesOf(type);
    const Type result = type.IsDecimal() ? Type::Decimal(maxDigits, type.scale) : type;
    const bool isWhole = exponent >= 0 && exponent <= 64 && exponent == std::floor(exponent);
    const auto exact = isWhole ? ExactPower(base, scale, static_cast<int64_t>(exponent)) : std::nullopt;
    if (exact && (!result.IsInteger() || Fits(*exact, result.id == TypeId::Int ? 9 : 18))) {
        ResultExact(context, exact, result);
        return;
    }
    const double power = std::pow(DecimalToDouble(base, scale), exponent);
    if (std::isnan(power) || (std::isinf(power) && base == 0))
        throw Error(3623, "An invalid floating point operation occurred.");
    if (result.IsInteger()) // cut, not rounded: POWER(2, -1) is 0
        Convert(Value::Float(power), result, SettingsOf(context)).Result(context);
    else
        ResultExact(context, DoubleToDecimal(power, scale), result);
}

template <double (*function)(double)> void OfFloat(sqlite3_context *context, int, sqlite3_value **values)
{
    if (!IsNull(values[0]))
        ResultFloat(context, function(sqlite3_value_double(values[0])));
}

double Square(double x)
{
    return x * x;
}
double Cotangent(double x)
{
    return 1 / std::tan(x);
}
double Logarithm(double x)
{
    return x > 0 ? std::log(x) : std::nan("");
}
double Logarithm10(double x)
{
    return x > 0 ? std::log10(x) : std::nan("");
}
double Degrees(double x)
{
    return x * 180 / std::numbers::pi;
}
double Radians(double x)
{
    return x * std::numbers::pi / 180;
}

void LogarithmTo(sqlite3_context *context, int, sqlite3_value **values)
{
    if (!AnyNull(values, 2))
        ResultFloat(context, Logarithm(sqlite3_value_double(values[0])) / Logarithm(sqlite3_value_double(values[1])));
}

void ArcTangent2(sqlite3_context *context, int, sqlite3_value **values)
{
    if (!AnyNull(values, 2))
        ResultFloat(context, std::atan2(sqlite3_value_double(values[0]), sqlite3_value_double(values[1])));
}

void Random(sqlite3_context *context, int count, sqlite3_value **values)
{
    uint32_t bits = 0;
    if (count == 1) {
        // The same number for the same seed.
        bits = static_cast<uint32_t>(sqlite3_value_int64(values[0])) * 2654435761u + 12345u;
        bits ^= bits >> 15;
    } else {
        RAND_bytes(reinterpret_cast<unsigned char *>(&bits), sizeof bits);
    }
    sqlite3_result_double(context, bits / 4294967296.0);
}

// ---- For the binder ----

// Small integers become int, texts float.
Type NumberType(const Operand &operand, size_t n, std::string_view function)
{
    const Type &type = operand.type;
    if (type.IsNull() || type.IsText() || type.id == TypeId::Bit)
        return TypeId::Float;
    if (!type.IsNumber() && !type.In(TypeId::Binary, TypeId::VarBinary))
        RefuseArgument(operand, n + 1, function);
    if (!type.IsNumber() || (type.IsInteger() && type.id < TypeId::Int))
        return TypeId::Int;
    if (type.id == TypeId::SmallMoney)
        return TypeId::Money;
    if (type.id == TypeId::Real)
        return TypeId::Float;
    Type plain = type;
    if (!type.IsDecimal())
        plain.precision = 0;
    return plain;
}

std::string IntArgument(Operands operands, size_t n)
{
    return operands[n].type.IsInteger() || operands[n].type.IsNull() ? "$" + std::to_string(n + 1)
                                                                     : Brought(operands, n, TypeId::Int);
}

Computation BindRound(std::string_view name, Operands operands, const Settings &)
{
    const Type type = NumberType(operands[0], 0, name);
    return {type, Call("k_round", {Brought(operands, 0, type), IntArgument(operands, 1),
                                   operands.size() == 3 ? IntArgument(operands, 2) : "0", Code(type)})};
}

// CEILING, FLOOR
Computation BindWhole(std::string_view name, Operands operands, const Settings &)
{
    const Type type = NumberType(operands[0], 0, name);
    if (type.IsInteger())
        return {type, Brought(operands, 0, type)};
    return {type.IsDecimal() ? Type::Decimal(type.precision, 0) : type,
            Call("k_" + std::string(name), {Brought(operands, 0, type), Code(type)})};
}

Computation BindAbsolute(std::string_view name, Operands operands, const Settings &)
{
    const Type type = NumberType(operands[0], 0, name);
    return {type, Call("k_abs", {Brought(operands, 0, type), Code(type)})};
}

Computation BindSign(std::string_view name, Operands operands, const Settings &)
{
    const Type type = NumberType(operands[0], 0, name);
    return {type.IsDecimal() ? Type::Decimal(maxDigits, type.scale) : type,
            Call("k_sign", {Brought(operands, 0, type), Code(type)})};
}

Computation BindPower(std::string_view name, Operands operands, const Settings &)
{
    const Type type = NumberType(operands[0], 0, name);
    return {type.IsDecimal() ? Type::Decimal(maxDigits, type.scale) : type,
            Call("k_power", {Brought(operands, 0, type), Brought(operands, 1, TypeId::Float), Code(type)})};
}

Computation BindFloat(std::string_view name, Operands operands, const Settings &)
{
    const std::string function = "k_" + std::string(name);
    if (operands.size() == 2)
        return {TypeId::Float,
                Call(function, {Brought(operands, 0, TypeId::Float), Brought(operands, 1, TypeId::Float)})};
    return {TypeId::Float, Call(function, {Brought(operands, 0, TypeId::Float)})};
}

// DEGREES and RADIANS have the type of their argument.
Computation BindAngle(std::string_view name, Operands operands, const Settings &)
{
    Computation result = BindFloat(name, operands, {});
    Type type = NumberType(operands[0], 0, name);
    if (type.IsFloat())
        return result;
    if (type.IsDecimal())
        type = Type::Decimal(maxDigits, 18);
    result.sql = Call("k_convert", {result.sql, Code(TypeId::Float), Code(type)});
    result.type = type;
    return result;
}

Computation BindPi(std::string_view, Operands, const Settings &)
{
    return {TypeId::Float, "3.141592653589793"};
}

Computation BindRandom(std::string_view, Operands operands, const Settings &)
{
    Computation result{TypeId::Float, operands.empty() ? "k_rand()" : Call("k_rand", {IntArgument(operands, 0)})};
    result.isConstant = false;
    return result;
}

constexpr std::array rows = {
    FunctionRow{"round", 2, 3, BindRound},   FunctionRow{"ceiling", 1, 1, BindWhole},
    FunctionRow{"floor", 1, 1, BindWhole},   FunctionRow{"abs", 1, 1, BindAbsolute},
    FunctionRow{"sign", 1, 1, BindSign},     FunctionRow{"power", 2, 2, BindPower},
    FunctionRow{"sqrt", 1, 1, BindFloat},    FunctionRow{"square", 1, 1, BindFloat},
    FunctionRow{"exp", 1, 1, BindFloat},     FunctionRow{"log", 1, 2, BindFloat},
    FunctionRow{"log10", 1, 1, BindFloat},   FunctionRow{"sin", 1, 1, BindFloat},
    FunctionRow{"cos", 1, 1, BindFloat},     FunctionRow{"tan", 1, 1, BindFloat},
    FunctionRow{"cot", 1, 1, BindFloat},     FunctionRow{"asin", 1, 1, BindFloat},
    FunctionRow{"acos", 1, 1, BindFloat},    FunctionRow{"atan", 1, 1, BindFloat},
    FunctionRow{"atn2", 2, 2, BindFloat},    FunctionRow{"pi", 0, 0, BindPi},
    FunctionRow{"rand", 0, 1, BindRandom},   FunctionRow{"degrees", 1, 1, BindAngle},
    FunctionRow{"radians", 1, 1, BindAngle},
};

} // namespace

std::span<const FunctionRow> MathFunctions()
{
    return rows;
}

void RegisterMathFunctions(Registrar &to)
{
    to.Add<Round>("k_round", 4);
    to.Add<Whole<Toward::Up>>("k_ceiling", 2);
    to.Add<Whole<Toward::Down>>("k_floor", 2);
    to.Add<Absolute>("k_abs", 2);
    to.Add<SignOf>("k_sign", 2);
    to.Add<Power>("k_power", 3);
    to.Add<OfFloat<std::sqrt>>("k_sqrt", 1);
    to.Add<OfFloat<Square>>("k_square", 1);
    to.Add<OfFloat<std::exp>>("k_exp", 1);
    to.Add<OfFloat<Logarithm>>("k_log", 1);
    to.Add<LogarithmTo>("k_log", 2);
    to.Add<OfFloat<Logarithm10>>("k_log10", 1);
    to.Add<OfFloat<std::sin>>("k_sin", 1);
    to.Add<OfFloat<std::cos>>("k_cos", 1);
    to.Add<OfFloat<std::tan>>("k_tan", 1);
    to.Add<OfFloat<Cotangent>>("k_cot", 1);
    to.Add<OfFloat<std::asin>>("k_asin", 1);
    to.Add<OfFloat<std::acos>>("k_acos", 1);
    to.Add<OfFloat<std::atan>>("k_atan", 1);
    to.Add<ArcTangent2>("k_atn2", 2);
    to.Add<OfFloat<Degrees>>("k_degrees", 1);
    to.Add<OfFloat<Radians>>("k_radians", 1);
    // One number for all rows of a statement.
    to.Add<Random>("k_rand", 0);
    to.Add<Random>("k_rand", 1);
}

} // namespace korvelsql
