#include "localserver/values/DateTime.h"
#include "localserver/values/Decimal.h"
#include "localserver/values/SqliteFunction.h"
#include "localserver/values/Text.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <limits>

namespace korvelsql
{
namespace
{
std::string Word(const Type &type)
{
    return type.IsNull() ? "NULL" : type.id == TypeId::Decimal ? "numeric" : std::string(type.Name());
}

std::string_view NameOf(Operator op)
{
    constexpr std::array<std::string_view, 11> names = {"add",         "subtract",    "multiply",   "divide",
                                                        "modulo",      "boolean AND", "boolean OR", "boolean XOR",
                                                        "unary minus", "bitwise NOT", "unary plus"};
    return names[static_cast<size_t>(op)];
}

[[noreturn]] void Incompatible(const Type &left, const Type &right, std::string_view op)
{
    throw Error(402, "The data types " + Word(left) + " and " + Word(right) + " are incompatible in the " +
                         std::string(op) + " operator.");
}

[[noreturn]] void InvalidOperand(const Type &type, std::string_view op)
{
    throw Error(8117, "Operand data type " + Word(type) + " is invalid for " + std::string(op) + " operator.");
}

[[noreturn]] void Clash(const Type &from, const Type &to)
{
    throw Error(206, "Operand type clash: " + Word(from) + " is incompatible with " + Word(to), 16, 2);
}

char Sign(Operator op)
{
    return "+-*/%"[static_cast<size_t>(op)];
}

bool IsOldDate(const Type &type)
{
    return type.id == TypeId::DateTime || type.id == TypeId::SmallDateTime;
}

std::string TimesPower(const std::string &sql, int power)
{
    return power == 0 ? sql : "(" + sql + " * " + std::to_string(static_cast<int64_t>(PowerOfTen(power))) + ")";
}

// Both operands brought to the type: "$1", "$2" inside.
struct Sides {
    std::string left, right;
};
Sides Bring(const Operand &left, const Operand &right, const Type &type)
{
    const std::array operands = {left, right};
    return {Brought(operands, 0, type), Brought(operands, 1, type)};
}

std::string Infix(const Sides &sides, std::string_view op)
{
    return "(" + sides.left + " " + std::string(op) + " " + sides.right + ")";
}

// A constant that an int can be divided by without a check.
bool IsPlainDivisor(const Operand &operand)
{
    return operand.constant && !operand.constant->IsNull() && operand.type.IsExact() &&
           operand.constant->Number() != 0 && operand.constant->Number() != -1;
}

std::string OrEmpty(const std::string &sql)
{
    return "ifnull(" + sql + ", '')";
}

Computation Concatenate(const Operand &left, const Operand &right, const Settings &settings)
{
    Computation result;
    result.type = CommonType(left.type, right.type);
    if (left.type.IsLong() || right.type.IsLong())
        Incompatible(left.type, right.type, "add");
    const auto lengthOf = [](const Operand &operand) { return operand.type.IsNull() ? 1 : operand.type.length; };
    const int most = result.type.IsUnicode() ? 4000 : 8000;
    const int total = lengthOf(left) + lengthOf(right);
    const bool isMax = lengthOf(left) == Type::max || lengthOf(right) == Type::max;
    result.type.length = isMax ? Type::max : std::min(total, most);
    if (result.type.IsFixed() && left.type.id != right.type.id)
        result.type.id = static_cast<TypeId>(static_cast<int>(result.type.id) + 1);

    if (result.type.IsBinary()) {
        result.sql = "CAST(" + Infix({"$1", "$2"}, "||") + " AS BLOB)";
        return result;
    }
    Joining joining;
    if (!settings.concatNullYieldsNull) {
        const auto mayLack = [](const Operand &operand) { return !operand.constant || operand.constant->IsNull(); };
        joining.leftMayLack = mayLack(left);
        joining.rightMayLack = mayLack(right);
        result.mayBeNull = false;
    }
    if (!isMax && total > most)
        joining.most = most;
    result.sql = joining.Whole(joining.First("$1") + joining.Next("$2"));
    result.joining = joining;
    return result;
}

// datetime and smalldatetime: the other side is a datetime too, numbers count days.
Computation DateArithmetic(Operator op, const Operand &left, const Operand &right)
{
    const Type &date = left.type.id > right.type.id ? left.type : right.type;
    const Type &other = left.type.id > right.type.id ? right.type : left.type;
    if (!IsOldDate(date)) {
        if (other.IsDate() || other.IsText())
            InvalidOperand(date, NameOf(op));
        Clash(date, other);
    }
    if (op != Operator::Add && op != Operator::Subtract)
        InvalidOperand(date, NameOf(op));
    if (other.IsDate() && !IsOldDate(other))
        Incompatible(left.type, right.type, NameOf(op));
    Computation result;
    result.type = date;
    result.sql =
        Call("k_date", {Infix(Bring(left, right, TypeId::DateTime), std::string(1, Sign(op))), Code(result.type)});
    return result;
}

// What a text next to a number becomes: the number's own type.
Type NumberTypeOf(const Type &type, const Type &other)
{
    if (type.IsText() || type.IsNull())
        return other;
    if (type.IsBinary())
        return other.IsInteger() ? other : Type(TypeId::Int);
    return type;
}

Computation DecimalArithmetic(Operator op, const Operand &left, const Operand &right, const Type &leftType,
                              const Type &rightType)
{
    const char sign = Sign(op);
    Computation result;
    result.type = DecimalResult(sign, leftType, rightType);
    const std::array operands = {left, right};
    // Exact numbers of up to 18 digits are whole numbers in SQLite, each with its own places.
    const Sides sides = {Brought(operands, 0, leftType), Brought(operands, 1, rightType)};
    const int s1 = PlacesOf(leftType), s2 = PlacesOf(rightType);
    const bool isNarrow =
        result.type.precision <= 18 && AsDecimal(leftType).precision <= 18 && AsDecimal(rightType).precision <= 18;
    if (isNarrow && (op == Operator::Add || op == Operator::Subtract)) {
        result.sql =
            Infix({TimesPower(sides.left, result.type.scale - s1), TimesPower(sides.right, result.type.scale - s2)},
                  std::string(1, sign));
    } else if (isNarrow && op == Operator::Multiply) {
        result.sql = Infix(sides, "*");
    } else {
        result.sql = Call(std::string("k_decimal_") + std::string(NameOf(op)),
                          {sides.left, sides.right, Code(leftType), Code(rightType), Code(result.type)});
    }
    return result;
}

Computation MoneyArithmetic(Operator op, const Operand &left, const Operand &right, const Type &type,
                            const Type &leftType, const Type &rightType)
{
    Computation result;
    result.type = type;
    const std::array operands = {left, right};
    const bool leftIsWhole = leftType.IsInteger(), rightIsWhole = rightType.IsInteger();
    if (op == Operator::Multiply && (leftIsWhole || rightIsWhole)) {
        result.sql = Infix({Brought(operands, 0, leftType), Brought(operands, 1, rightType)}, "*");
    } else if (op == Operator::Divide && rightIsWhole) {
        const Sides sides = {Brought(operands, 0, leftType), Brought(operands, 1, rightType)};
        result.sql = IsPlainDivisor(right) ? Infix(sides, "/") : Call("k_divide", {sides.left, sides.right});
    } else {
        const Sides sides = Bring(left, right, type);
        switch (op) {
        case Operator::Multiply:
            result.sql = Call("k_money_multiply", {sides.left, sides.right});
            break;
        case Operator::Divide:
            result.sql = Call("k_money_divide", {sides.left, sides.right});
            break;
        case Operator::Modulo:
            result.sql = Call("k_modulo", {sides.left, sides.right});
            break;
        default:
            result.sql = Infix(sides, std::string(1, Sign(op)));
        }
    }
    if (type.id == TypeId::SmallMoney)
        result.sql = Call("k_int", {result.sql});
    return result;
}

Computation IntegerArithmetic(Operator op, const Operand &left, const Operand &right, const Type &type)
{
    Computation result;
    result.type = type;
    const Sides sides = Bring(left, right, type);
    const bool isPlain = IsPlainDivisor(right);
    if (op == Operator::Divide) {
        result.sql = isPlain ? Infix(sides, "/") : Call("k_divide", {sides.left, sides.right});
        if (isPlain || type.id == TypeId::BigInt)
            return result;
    } else if (op == Operator::Modulo) {
        result.sql = isPlain ? Infix(sides, "%") : Call("k_modulo", {sides.left, sides.right});
        return result;
    } else {
        result.sql = Infix(sides, std::string(1, Sign(op)));
    }
    switch (type.id) {
    case TypeId::TinyInt:
        result.sql = Call("k_tinyint", {result.sql});
        break;
    case TypeId::SmallInt:
        result.sql = Call("k_smallint", {result.sql});
        break;
    case TypeId::Int:
        result.sql = Call("k_int", {result.sql});
        break;
    default:
        break; // a bigint beyond 64 bits shows as a float, which Value refuses
    }
    return result;
}

Computation FloatArithmetic(Operator op, const Operand &left, const Operand &right, const Type &type)
{
    if (op == Operator::Modulo)
        Incompatible(left.type, right.type, NameOf(op));
    Computation result;
    result.type = type;
    const Sides sides = Bring(left, right, TypeId::Float);
    result.sql = op == Operator::Divide ? Call("k_float_divide", {sides.left, sides.right})
                                        : Infix(sides, std::string(1, Sign(op)));
    if (type.id == TypeId::Real)
        result.sql = Call("k_real", {result.sql});
    return result;
}

Computation BitArithmetic(Operator op, const Operand &left, const Operand &right)
{
    const Type type = CommonType(NumberTypeOf(left.type, right.type), NumberTypeOf(right.type, left.type));
    if (!type.IsInteger())
        Incompatible(left.type, right.type, NameOf(op));
    Computation result;
    result.type = type;
    const Sides sides = Bring(left, right, type);
    result.sql =
        op == Operator::Xor ? Call("k_xor", {sides.left, sides.right}) : Infix(sides, op == Operator::And ? "&" : "|");
    return result;
}

// ---- Conversions ----

enum class Permission { Free, OnlyExplicit, Never };

Permission MayConvert(const Type &from, const Type &to)
{
    using enum Permission;
    if (from.IsNull() || from.id == to.id)
        return Free;
    const auto isShortBinary = [](const Type &type) { return type.IsBinary() && type.id != TypeId::Image; };
    if (from.id == TypeId::Xml || to.id == TypeId::Xml)
        return from.IsText() || to.IsText() || from.IsBinary() ? Free : Never;
    if (to.IsLongText())
        return from.IsText() ? Free : Never;
    if (from.IsLongText())
        return to.IsText() ? Free : Never;
    if (to.id == TypeId::Image)
        return from.IsBinary() || (from.IsText() && !from.IsUnicode()) ? Free : Never;
    if (from.id == TypeId::Image)
        return to.IsBinary() ? Free : Never;
    if (from.IsText())
        return isShortBinary(to) ? OnlyExplicit : Free;
    if (from.id == TypeId::UniqueIdentifier || to.id == TypeId::UniqueIdentifier)
        return (to.IsText() || to.IsBinary() || from.IsBinary()) ? Free : Never;
    if (to.IsText())
        return Free;
    if (isShortBinary(to))
        return from.IsNumber() && !from.IsFloat() ? Free : from.IsBinary() ? Free : OnlyExplicit;
    if (isShortBinary(from))
        return to.IsFloat() ? Never : Free;
    if (from.IsDate() && to.IsDate()) {
        const bool isTimeAndDate =
            (from.id == TypeId::Time && to.id == TypeId::Date) || (from.id == TypeId::Date && to.id == TypeId::Time);
        return isTimeAndDate ? Never : Free;
    }
    if (from.IsDate())
        return IsOldDate(from) ? OnlyExplicit : Never;
    if (to.IsDate())
        return IsOldDate(to) ? Free : Never;
    return Free;
}

// A whole number of the first type always fits the second.
bool AlwaysFits(const Type &from, const Type &to)
{
    const Type a = AsDecimal(from), b = AsDecimal(to);
    if (to.IsInteger())
        return from.IsInteger() && from.id <= to.id;
    const int whole = to.id == TypeId::Money ? 14 : to.id == TypeId::SmallMoney ? 5 : b.precision - b.scale;
    return a.precision - a.scale <= whole && a.scale <= b.scale;
}

// "$1" or simple arithmetic where that is the whole conversion; empty for the general function.
std::string PlainConversion(const Operand &operand, const Type &to)
{
    const Type &from = operand.type;
    if (from.IsNull() || from == to)
        return "$1";
    if (from.IsText() && to.IsText()) {
        const bool fits =
            !to.In(TypeId::Char, TypeId::NVarChar) || to.length == Type::max ||
            (from.In(TypeId::Char, TypeId::NVarChar) && from.length != Type::max && from.length <= to.length);
        const bool pads = to.IsFixed() && !(from.IsFixed() && from.length == to.length);
        const bool narrows = from.IsUnicode() && !to.IsUnicode();
        return fits && !pads && !narrows ? "$1" : "";
    }
    if (from.IsBinary() && to.IsBinary()) {
        const bool fits = to.id == TypeId::Image || to.length == Type::max ||
                          (from.id != TypeId::Image && from.length != Type::max && from.length <= to.length);
        return fits && !to.IsFixed() ? "$1" : "";
    }
    if (from.IsExact() && to.IsExact() && from.StoredAs() == Storage::Integer && to.StoredAs() == Storage::Integer &&
        to.id != TypeId::Bit && AlwaysFits(from, to))
        return TimesPower("$1", PlacesOf(to) - PlacesOf(from));
    if (from.IsInteger() && from.id != TypeId::BigInt && to.id == TypeId::Float)
        return "CAST($1 AS REAL)";
    if (from.IsFloat() && to.id == TypeId::Float)
        return "$1";
    if (from.id == TypeId::SmallDateTime && to.id == TypeId::DateTime)
        return "$1";
    return "";
}

} // namespace

std::string Joining::First(const std::string &left) const
{
    return leftMayLack ? OrEmpty(left) : left;
}

std::string Joining::Next(const std::string &right) const
{
    return " || " + (rightMayLack ? OrEmpty(right) : right);
}

std::string Joining::Whole(const std::string &list) const
{
    return most ? Call("k_left", {"(" + list + ")", std::to_string(most)}) : "(" + list + ")";
}

Computation BindOperator(Operator op, const Operand &left, const Operand &right, const Settings &settings)
{
    if (op >= Operator::And)
        return BitArithmetic(op, left, right);
    const Type &a = left.type, &b = right.type;
    if (a.IsDate() || b.IsDate())
        return DateArithmetic(op, left, right);
    const auto isNumber = [](const Type &type) { return type.IsNumber(); };
    if (!isNumber(a) && !isNumber(b)) {
        if (a.IsNull() && b.IsNull())
            return {TypeId::Int, "NULL"};
        const bool areTexts = (a.IsText() || a.IsNull()) && (b.IsText() || b.IsNull());
        const bool areBinaries = (a.IsBinary() || a.IsNull()) && (b.IsBinary() || b.IsNull());
        if (op != Operator::Add)
            InvalidOperand(a.IsNull() ? b : a, NameOf(op));
        if (!areTexts && !areBinaries)
            Incompatible(a, b, NameOf(op));
        return Concatenate(left, right, settings);
    }
    if (a.IsLong() || b.IsLong() || a.id == TypeId::UniqueIdentifier || b.id == TypeId::UniqueIdentifier)
        Clash(a.IsNumber() ? b : a, a.IsNumber() ? a : b);

    const Type leftType = NumberTypeOf(a, b), rightType = NumberTypeOf(b, a);
    const TypeId wins = std::max(leftType.id, rightType.id);
    if (wins == TypeId::Bit)
        InvalidOperand(wins, NameOf(op));
    if (wins == TypeId::Real || wins == TypeId::Float)
        return FloatArithmetic(op, left, right, wins);
    if (wins == TypeId::Decimal)
        return DecimalArithmetic(op, left, right, leftType, rightType);
    if (wins == TypeId::Money || wins == TypeId::SmallMoney)
        return MoneyArithmetic(op, left, right, wins, leftType, rightType);
    return IntegerArithmetic(op, left, right, wins);
}

Computation BindUnary(Operator op, const Operand &operand)
{
    const Type &type = operand.type;
    Computation result;
    result.type = type.IsNull() ? Type(TypeId::Int) : type;
    if (op == Operator::Plus) {
        result.sql = "$1";
        return result;
    }
    if (op == Operator::Not) {
        if (!type.IsInteger() && !type.IsNull())
            InvalidOperand(type, "'~'");
        result.sql = type.id == TypeId::Bit ? "(1 - $1)" : type.id == TypeId::TinyInt ? "(255 - $1)" : "(~$1)";
        return result;
    }
    if (!type.IsNumber() && !type.IsNull())
        InvalidOperand(type, "minus");
    if (type.id == TypeId::Bit)
        InvalidOperand(type, "minus");
    if (type.StoredAs() == Storage::Wide) {
        result.sql = Call("k_decimal_subtract", {"0", "$1", Code(Type::Decimal(1, 0)), Code(type), Code(type)});
    } else {
        result.sql = "(-$1)";
        if (type.id == TypeId::TinyInt)
            result.type = TypeId::SmallInt;
        if (type.id == TypeId::Int && !operand.constant)
            result.sql = Call("k_int", {result.sql});
        if (type.id == TypeId::SmallInt)
            result.sql = Call("k_smallint", {result.sql});
    }
    return result;
}

Comparison BindComparison(const Operand &left, const Operand &right, std::string_view op)
{
    const Type &a = left.type, &b = right.type;
    if (a.IsLong() || b.IsLong() || a.id == TypeId::Xml || b.id == TypeId::Xml) {
        const std::array<std::pair<std::string_view, std::string_view>, 8> names = {{{"=", "equal to"},
                                                                                     {"<>", "not equal to"},
                                                                                     {"!=", "not equal to"},
                                                                                     {"<", "less than"},
                                                                                     {">", "greater than"},
                                                                                     {"<=", "less than or equal to"},
                                                                                     {">=", "greater than or equal to"},
                                                                                     {"", ""}}};
        const auto name = std::ranges::find(names, op, &std::pair<std::string_view, std::string_view>::first);
        Incompatible(a, b, name == names.end() ? "equal to" : name->second);
    }
    Comparison result;
    result.type = CommonType(a, b);
    if (a.IsNull() || b.IsNull())
        return result;
    if (result.type.IsText()) {
        // Lengths don't matter: blanks at the end don't count.
        result.type.length = Type::max;
        if (a.IsBinary())
            result.left = BindConversion(left, result.type, Conversion::Implicit).sql;
        if (b.IsBinary())
            result.right = BindConversion(right, result.type, Conversion::Implicit).sql;
        result.left += " COLLATE KORVEL";
        return result;
    }
    if (result.type.IsBinary()) {
        // Zeros at the end don't count, as blanks at the end of texts. A column of fixed length stays as it is.
        const auto isWithin = [](const Type &part, const Type &whole) {
            return whole.id == TypeId::Binary && part.length != Type::max && part.length <= whole.length;
        };
        if (isWithin(b, a)) {
            result.right = BindConversion(right, a, Conversion::Implicit).sql;
        } else if (isWithin(a, b)) {
            result.left = BindConversion(left, b, Conversion::Implicit).sql;
        } else {
            result.left = "k_without_zeros($1)";
            result.right = "k_without_zeros($1)";
        }
        return result;
    }
    if (result.type.IsExact()) {
        // A text is read as a number of just the other side's type.
        const Type leftType = NumberTypeOf(a, b), rightType = NumberTypeOf(b, a);
        result.type = CommonType(leftType, rightType);
        const auto bring = [](const Operand &operand, const Type &type) {
            return BindConversion(operand, type, Conversion::Implicit).sql;
        };
        if (leftType.StoredAs() == Storage::Wide || rightType.StoredAs() == Storage::Wide) {
            if (result.type.StoredAs() != Storage::Wide)
                result.type = Type::Decimal(maxDigits, PlacesOf(result.type));
            result.left = bring(left, result.type);
            result.right = bring(right, result.type);
            return result;
        }
        // Whole numbers with as many places on both sides: a column with the most places stays as it is, for its index.
        const int scale = std::max(PlacesOf(leftType), PlacesOf(rightType));
        if (result.type.StoredAs() != Storage::Integer || PlacesOf(result.type) != scale)
            result.type = Type::Decimal(18, scale); // a constant converted to the type must look as the other side does
        result.left = TimesPower(bring(left, leftType), scale - PlacesOf(leftType));
        result.right = TimesPower(bring(right, rightType), scale - PlacesOf(rightType));
        return result;
    }
    if (result.type.IsFloat() && a.IsNumber() && b.IsNumber())
        result.type = TypeId::Float;
    result.left = BindConversion(left, result.type, Conversion::Implicit).sql;
    result.right = BindConversion(right, result.type, Conversion::Implicit).sql;
    if (result.type.id == TypeId::DateTimeOffset) {
        // Moments are compared, not the clocks that showed them.
        result.left = "substr(" + result.left + ", 1, 8)";
        result.right = "substr(" + result.right + ", 1, 8)";
    }
    return result;
}

Computation BindConversion(const Operand &from, const Type &to, Conversion how, const Operand *style)
{
    const Permission permission = MayConvert(from.type, to);
    if (permission == Permission::Never) {
        if (how == Conversion::Implicit)
            Clash(from.type, to);
        throw Error(529,
                    "Explicit conversion from data type " + Word(from.type) + " to " + Word(to) + " is not allowed.",
                    16, 2);
    }
    if (permission == Permission::OnlyExplicit && how == Conversion::Implicit) {
        throw Error(257,
                    "Implicit conversion from data type " + Word(from.type) + " to " + Word(to) +
                        " is not allowed. Use the CONVERT function to run this query.",
                    16, 3);
    }
    Computation result;
    result.type = to;
    const bool isTry = how == Conversion::Try;
    if (!style && !isTry)
        result.sql = PlainConversion(from, to);
    if (!result.sql.empty())
        return result;
    const std::string name = isTry ? "k_try_convert" : "k_convert";
    const std::string source = Code(from.type), target = Code(to);
    // A style is an operand of its own, "$2".
    result.sql = style ? Call(name, {"$1", source, target, "$2"}) : Call(name, {"$1", source, target});
    return result;
}

Computation BindAssignment(const Operand &from, const Type &to, bool strict)
{
    Computation result = BindConversion(from, to, Conversion::Implicit);
    const bool isLimited = to.In(TypeId::Binary, TypeId::NVarChar) && to.length != Type::max;
    const bool mayBeLonger = (from.type.IsText() || from.type.IsBinary()) &&
                             (from.type.length == Type::max || from.type.length == 0 || from.type.length > to.length);
    if (strict && isLimited && mayBeLonger)
        result.sql = Call("k_convert_whole", {"$1", Code(from.type), Code(to)});
    return result;
}

Computation BindLike(const Operand &text, const Operand &pattern, const Operand *escape)
{
    const auto part = [](const Operand &operand, size_t n) {
        if (operand.type.IsText() || operand.type.IsNull())
            return "$" + std::to_string(n);
        if (operand.type.id == TypeId::Image)
            RefuseArgument(operand, n, "like");
        return Renumbered(BindConversion(operand, Type(TypeId::VarChar, 8000), Conversion::Implicit).sql, n);
    };
    Computation result;
    result.type = TypeId::Bit;
    const bool isUnicode = text.type.IsUnicode() || pattern.type.IsUnicode();
    const std::string name = isUnicode ? "k_nlike" : "k_like";
    result.sql = escape ? Call(name, {part(text, 1), part(pattern, 2), part(*escape, 3)})
                        : Call(name, {part(text, 1), part(pattern, 2)});
    return result;
}

std::optional<LikeRange> RangeOfLike(const Value &pattern)
{
    if (pattern.IsNull())
        return {};
    const std::string &text = pattern.Bytes();
    const size_t wild = text.find_first_of("%_[");
    const std::string start(WithoutTrailingBlanks(std::string_view(text).substr(0, wild)));
    if (start.empty())
        return {};
    // From the start followed by the least character to the start followed by the greatest.
    return LikeRange{start + '\0', start + "\xF4\x8F\xBF\xBF"};
}

// ---- The functions behind the operators ----

namespace
{
void ResultDivisionByZero(sqlite3_context *context)
{
    Settings &settings = SettingsOf(context);
    if (!settings.OverflowIsNull())
        throw Error(8134, "Divide by zero error encountered.");
    settings.dividedByZero = true;
    sqlite3_result_null(context);
}

template <int64_t lowest, int64_t highest> void CheckRange(sqlite3_context *context, int, sqlite3_value **values)
{
    if (IsNull(values[0]))
        return;
    const int64_t number = sqlite3_value_int64(values[0]);
    if (number < lowest || number > highest || sqlite3_value_type(values[0]) == SQLITE_FLOAT)
        ResultOverflow(context, lowest == 0 ? "tinyint" : highest == 32767 ? "smallint" : "int");
    else
        sqlite3_result_int64(context, number);
}

void Divide(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 2))
        return;
    const int64_t dividend = IntegerOf(values[0]), divisor = IntegerOf(values[1]);
    if (divisor == 0)
        ResultDivisionByZero(context);
    else if (divisor == -1 && dividend == std::numeric_limits<int64_t>::min())
        ResultOverflow(context, "bigint");
    else
        sqlite3_result_int64(context, dividend / divisor);
}

void Modulo(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 2))
        return;
    const int64_t dividend = IntegerOf(values[0]), divisor = IntegerOf(values[1]);
    if (divisor == 0)
        ResultDivisionByZero(context);
    else
        sqlite3_result_int64(context, divisor == -1 ? 0 : dividend % divisor);
}

void ResultMoney(sqlite3_context *context, std::optional<Int128> number)
{
    if (number && *number >= std::numeric_limits<int64_t>::min() && *number <= std::numeric_limits<int64_t>::max())
        sqlite3_result_int64(context, static_cast<int64_t>(*number));
    else
        ResultOverflow(context, "money");
}

void MoneyMultiply(sqlite3_context *context, int, sqlite3_value **values)
{
    if (!AnyNull(values, 2))
        ResultMoney(context, Multiply(IntegerOf(values[0]), IntegerOf(values[1]), 4));
}

void MoneyDivide(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 2))
        return;
    const int64_t divisor = IntegerOf(values[1]);
    if (divisor == 0)
        ResultDivisionByZero(context);
    else
        ResultMoney(context, korvelsql::Divide(IntegerOf(values[0]), divisor, 4));
}

void FloatDivide(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 2))
        return;
    const double divisor = sqlite3_value_double(values[1]);
    if (divisor == 0)
        ResultDivisionByZero(context);
    else
        sqlite3_result_double(context, sqlite3_value_double(values[0]) / divisor);
}

void ToReal(sqlite3_context *context, int, sqlite3_value **values)
{
    if (!IsNull(values[0]))
        sqlite3_result_double(context, static_cast<double>(static_cast<float>(sqlite3_value_double(values[0]))));
}

void Xor(sqlite3_context *context, int, sqlite3_value **values)
{
    if (!AnyNull(values, 2))
        sqlite3_result_int64(context, sqlite3_value_int64(values[0]) ^ sqlite3_value_int64(values[1]));
}

// left, right, the types of both and of the result
struct DecimalOperands {
    Int128 left, right;
    int leftScale, rightScale;
    Type type;
};

DecimalOperands ReadDecimals(sqlite3_value **values)
{
    const Type leftType = Type::FromCode(sqlite3_value_int64(values[2])),
               rightType = Type::FromCode(sqlite3_value_int64(values[3]));
    return {Value::From(values[0], leftType).Number(), Value::From(values[1], rightType).Number(), PlacesOf(leftType),
            PlacesOf(rightType), Type::FromCode(sqlite3_value_int64(values[4]))};
}

void ResultDecimal(sqlite3_context *context, std::optional<Int128> number, const Type &type)
{
    if (number && Fits(*number, type.precision))
        Value::Number(type, *number).Result(context);
    else
        ResultOverflow(context, "numeric");
}

template <bool subtracts> void DecimalAdd(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 2))
        return;
    const DecimalOperands operands = ReadDecimals(values);
    // Added with all places; only then are those beyond the result's cut to it.
    const int scale = std::max(operands.leftScale, operands.rightScale);
    const auto left = Rescale(operands.left, operands.leftScale, scale),
               right = Rescale(operands.right, operands.rightScale, scale);
    if (left && right)
        ResultDecimal(context, Rescale(subtracts ? *left - *right : *left + *right, scale, operands.type.scale),
                      operands.type);
    else
        ResultOverflow(context, "numeric");
}

void DecimalMultiply(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 2))
        return;
    const DecimalOperands operands = ReadDecimals(values);
    ResultDecimal(
        context,
        Multiply(operands.left, operands.right, operands.leftScale + operands.rightScale - operands.type.scale),
        operands.type);
}

void DecimalDivide(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 2))
        return;
    const DecimalOperands operands = ReadDecimals(values);
    if (operands.right == 0)
        ResultDivisionByZero(context);
    else
        ResultDecimal(context,
                      korvelsql::Divide(operands.left, operands.right,
                                        operands.type.scale + operands.rightScale - operands.leftScale),
                      operands.type);
}

void DecimalModulo(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 2))
        return;
    const DecimalOperands operands = ReadDecimals(values);
    if (operands.right == 0) {
        ResultDivisionByZero(context);
        return;
    }
    const int scale = std::max(operands.leftScale, operands.rightScale);
    const auto left = Rescale(operands.left, operands.leftScale, scale),
               right = Rescale(operands.right, operands.rightScale, scale);
    if (left && right)
        ResultDecimal(context, *left % *right, operands.type);
    else
        ResultOverflow(context, "numeric");
}

// A datetime reckoned with: still a datetime?
void CheckDate(sqlite3_context *context, int, sqlite3_value **values)
{
    if (IsNull(values[0]))
        return;
    const Type type = Type::FromCode(sqlite3_value_int64(values[1]));
    const int64_t units = IntegerOf(values[0]);
    constexpr int64_t first = -53690 * unitsPerDay, end = 2958464 * unitsPerDay; // 1753-01-01, 10000-01-01
    if (units < first || units >= end)
        ResultOverflow(context, type.Name());
    else if (type.id == TypeId::SmallDateTime)
        Convert(Value::Number(TypeId::DateTime, units), type, SettingsOf(context)).Result(context);
    else
        sqlite3_result_int64(context, units);
}

std::optional<int> StyleOf(int count, sqlite3_value **values)
{
    if (count < 4 || IsNull(values[3]))
        return {};
    return sqlite3_value_int(values[3]);
}

void ConvertValue(sqlite3_context *context, int count, sqlite3_value **values)
{
    if (IsNull(values[0]) || (count == 4 && IsNull(values[3])))
        return;
    const Type from = Type::FromCode(sqlite3_value_int64(values[1])),
               to = Type::FromCode(sqlite3_value_int64(values[2]));
    Convert(Value::From(values[0], from), to, SettingsOf(context), StyleOf(count, values)).Result(context);
}

void TryConvertValue(sqlite3_context *context, int count, sqlite3_value **values)
{
    try {
        ConvertValue(context, count, values);
    } catch (const Error &) {
        sqlite3_result_null(context);
    }
}

void WithoutZeros(sqlite3_context *context, int, sqlite3_value **values)
{
    if (IsNull(values[0]))
        return;
    const auto *bytes = static_cast<const char *>(sqlite3_value_blob(values[0]));
    int size = sqlite3_value_bytes(values[0]);
    while (size > 0 && bytes[size - 1] == 0)
        size--;
    sqlite3_result_blob(context, size ? bytes : "", size, SQLITE_TRANSIENT);
}

// A value that may not lose anything when it is stored, trailing blanks apart.
void ConvertWhole(sqlite3_context *context, int, sqlite3_value **values)
{
    if (IsNull(values[0]))
        return;
    const Type from = Type::FromCode(sqlite3_value_int64(values[1])),
               to = Type::FromCode(sqlite3_value_int64(values[2]));
    const Value value = Value::From(values[0], from);
    const std::string_view bytes = to.IsText() ? WithoutTrailingBlanks(value.Bytes()) : std::string_view(value.Bytes());
    const int64_t length = to.IsText() ? CharacterCount(bytes) : static_cast<int64_t>(bytes.size());
    if (length > to.length)
        throw Error(8152, "String or binary data would be truncated.", 16, 14);
    Convert(value, to, SettingsOf(context)).Result(context);
}

template <bool isUnicode> void LikeFunction(sqlite3_context *context, int count, sqlite3_value **values)
{
    if (AnyNull(values, count))
        return;
    char32_t escape = 0;
    if (count == 3) {
        const std::string_view text = TextOf(values[2]);
        size_t at = 0;
        if (!text.empty())
            escape = NextCharacter(text, at);
        if (at != text.size())
            throw Error(506, "The invalid escape character \"" + std::string(text) +
                                 "\" was specified in a LIKE predicate.");
    }
    sqlite3_result_int(context, Like(TextOf(values[0]), TextOf(values[1]), escape, isUnicode));
}

// The ends of RangeOfLike, for a pattern that is known when the statement runs.
template <std::string LikeRange::*end> void LikeEnd(sqlite3_context *context, int, sqlite3_value **values)
{
    if (IsNull(values[0]))
        return;
    if (const auto range = RangeOfLike(Value::Text(std::string(TextOf(values[0])))))
        ResultText(context, (*range).*end);
}

template <int (*compare)(std::string_view, std::string_view)>
int Collate(void *, int leftSize, const void *left, int rightSize, const void *right)
{
    return compare({static_cast<const char *>(left), static_cast<size_t>(leftSize)},
                   {static_cast<const char *>(right), static_cast<size_t>(rightSize)});
}

} // namespace

void RegisterOperators(Registrar &to)
{
    sqlite3_create_collation_v2(to.db, "KORVEL", SQLITE_UTF8, nullptr, Collate<CompareTexts>, nullptr);
    // For a COLLATE in a statement.
    sqlite3_create_collation_v2(to.db, "KORVEL_CS", SQLITE_UTF8, nullptr, Collate<CompareWithCase>, nullptr);
    sqlite3_create_collation_v2(to.db, "KORVEL_AI", SQLITE_UTF8, nullptr, Collate<CompareWithoutAccents>, nullptr);
    sqlite3_create_collation_v2(to.db, "KORVEL_BIN", SQLITE_UTF8, nullptr, Collate<CompareCodes>, nullptr);
    to.Add<CheckRange<0, 255>>("k_tinyint", 1);
    to.Add<CheckRange<-32768, 32767>>("k_smallint", 1);
    to.Add<CheckRange<std::numeric_limits<int32_t>::min(), std::numeric_limits<int32_t>::max()>>("k_int", 1);
    to.Add<Divide>("k_divide", 2);
    to.Add<Modulo>("k_modulo", 2);
    to.Add<MoneyMultiply>("k_money_multiply", 2);
    to.Add<MoneyDivide>("k_money_divide", 2);
    to.Add<FloatDivide>("k_float_divide", 2);
    to.Add<ToReal>("k_real", 1);
    to.Add<Xor>("k_xor", 2);
    to.Add<DecimalAdd<false>>("k_decimal_add", 5);
    to.Add<DecimalAdd<true>>("k_decimal_subtract", 5);
    to.Add<DecimalMultiply>("k_decimal_multiply", 5);
    to.Add<DecimalDivide>("k_decimal_divide", 5);
    to.Add<DecimalModulo>("k_decimal_modulo", 5);
    to.Add<CheckDate>("k_date", 2);
    to.Add<ConvertValue>("k_convert", 3);
    to.Add<ConvertValue>("k_convert", 4);
    to.Add<TryConvertValue>("k_try_convert", 3);
    to.Add<TryConvertValue>("k_try_convert", 4);
    to.Add<ConvertWhole>("k_convert_whole", 3);
    to.Add<WithoutZeros>("k_without_zeros", 1);
    to.Add<LikeFunction<false>>("k_like", 2);
    to.Add<LikeFunction<false>>("k_like", 3);
    to.Add<LikeFunction<true>>("k_nlike", 2);
    to.Add<LikeFunction<true>>("k_nlike", 3);
    to.Add<LikeEnd<&LikeRange::low>>("k_like_from", 1);
    to.Add<LikeEnd<&LikeRange::high>>("k_like_to", 1);
}

} // namespace korvelsql
