#include "localserver/values/Decimal.h"
#include "localserver/values/Format.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cstdint>
#include <vector>

namespace korvelsql
{
namespace
{
struct Digits {
    bool isNegative = false;
    std::string digits; // all that count; nothing for zero
    int point = 0;      // how many of them stand before the point; below 0: zeros behind it

    explicit Digits(const Value &value)
    {
        const Type &type = value.GetType();
        std::string text;
        if (type.IsFloat()) { // 1.234e+05
            text = DoubleText(value.Float(), DoubleForm::Exponent, type.id == TypeId::Real ? 6 : 14);
            const std::size_t exponent = text.find('e');
            point = std::atoi(text.c_str() + exponent + 1) + 1;
            text.resize(exponent);
        } else {
            text = DecimalText(value.Number(), PlacesOf(type));
            point = static_cast<int>(text.find_first_of('.') == text.npos ? text.size() : text.find('.'));
            point -= text[0] == '-';
        }
        isNegative = text[0] == '-';
        std::copy_if(text.begin(), text.end(), std::back_inserter(digits), [](char c) { return c >= '0' && c <= '9'; });
        Trim();
    }
    void Trim()
    {
        const std::size_t zeros = std::min(digits.find_first_not_of('0'), digits.size());
        digits.erase(0, zeros);
        digits.erase(digits.find_last_not_of('0') + 1);
        point = digits.empty() ? 0 : point - static_cast<int>(zeros);
        isNegative = isNegative && !digits.empty();
    }
    // Half a unit goes away from zero.
    void Round(int places)
    {
        const int kept = point + places;
        if (kept >= std::ssize(digits))
            return;
        const bool isUp = kept >= 0 && digits[static_cast<std::size_t>(kept)] >= '5';
        digits.resize(static_cast<std::size_t>(std::max(kept, 0)));
        std::size_t at = digits.size();
        while (isUp && at > 0 && digits[at - 1] == '9')
            digits[--at] = '0';
        if (isUp && at > 0) {
            ++digits[at - 1];
        } else if (isUp) {
            digits.insert(0, 1, '1');
            ++point;
        }
        Trim();
    }
    // Of the ones place 0, the tens place 1; behind the point -1, -2 ...
    char At(int place) const
    {
        const int at = point - 1 - place;
        return at >= 0 && at < std::ssize(digits) ? digits[static_cast<std::size_t>(at)] : '0';
    }
    int Places() const { return std::max(0, static_cast<int>(digits.size()) - point); }
    void Write(std::string &text, int place, bool isGrouped) const
    {
        text += At(place);
        if (isGrouped && place > 0 && place % 3 == 0)
            text += ',';
    }
    std::string Fixed(int places, bool isGrouped = false) const
    {
        std::string text;
        for (int place = std::max(point, 1) - 1; place >= 0; --place)
            Write(text, place, isGrouped);
        if (places > 0)
            text += '.';
        for (int place = -1; place >= -places; --place)
            text += At(place);
        return text;
    }
};

std::string Exponent(int exponent, char letter, std::size_t digits, bool hasPlus = true)
{
    const std::string number = std::to_string(std::abs(exponent));
    return std::string(1, letter) +
           (exponent < 0 ? "-"
            : hasPlus    ? "+"
                         : "") +
           std::string(digits - std::min(digits, number.size()), '0') + number;
}

// ---------------------------------------------------------------- standard: C, D, E, F, G, N, P, R, X

std::string General(Digits number, int precision, bool isSmall)
{
    number.Round(precision - number.point);
    const int exponent = number.digits.empty() ? 0 : number.point - 1;
    if (exponent > -5 && exponent < precision)
        return number.Fixed(number.Places());
    number.point = 1;
    return number.Fixed(number.Places()) + Exponent(exponent, isSmall ? 'e' : 'E', 2);
}

std::optional<std::string> Hexadecimal(const Value &value, std::size_t length, bool isSmall)
{
    auto number = static_cast<std::uint64_t>(value.Int64());
    if (const int bits = value.GetType().id == TypeId::BigInt     ? 64
                         : value.GetType().id == TypeId::SmallInt ? 16
                                                                  : 32;
        bits < 64)
        number &= (std::uint64_t{1} << bits) - 1;
    std::string text;
    for (; number || text.empty(); number >>= 4)
        text.insert(0, 1, (isSmall ? "0123456789abcdef" : "0123456789ABCDEF")[number & 15]);
    return std::string(length - std::min(length, text.size()), '0') + text;
}

std::optional<std::string> Standard(const Value &value, char letter, std::optional<int> given)
{
    const Type &type = value.GetType();
    Digits number(value);
    const bool isSmall = letter >= 'a';
    const int places = given.value_or(2);
    const auto signedText = [&](const std::string &text) { return (number.isNegative ? "-" : "") + text; };
    switch (std::toupper(letter)) {
    case 'C':
        number.Round(places);
        return number.isNegative ? "($" + number.Fixed(places, true) + ")" : "$" + number.Fixed(places, true);
    case 'N':
    case 'F':
        number.Round(places);
        return signedText(number.Fixed(places, std::toupper(letter) == 'N'));
    case 'P':
        number.point += number.digits.empty() ? 0 : 2;
        number.Round(places);
        return signedText(number.Fixed(places, true) + " %");
    case 'D': {
        if (!type.IsInteger())
            return {};
        const std::string text = number.Fixed(0);
        const auto length = static_cast<std::size_t>(given.value_or(0));
        return signedText(std::string(length - std::min(length, text.size()), '0') + text);
    }
    case 'X':
        return type.IsInteger() ? Hexadecimal(value, static_cast<std::size_t>(given.value_or(0)), isSmall)
                                : std::nullopt;
    case 'E': {
        const int behind = given.value_or(6);
        number.Round(behind + 1 - number.point);
        const int exponent = number.digits.empty() ? 0 : number.point - 1;
        number.point = 1;
        return signedText(number.Fixed(behind) + Exponent(exponent, letter, 3));
    }
    case 'R':
        if (!type.IsFloat())
            return {};
        given.reset();
        [[fallthrough]];
    case 'G':
        if (type.IsFloat())
            return signedText(General(number, given.value_or(0) ? *given : type.id == TypeId::Real ? 7 : 15, isSmall));
        if (given.value_or(0) == 0)
            return DecimalText(value.Number(), PlacesOf(type)); // with the zeros at its end
        return signedText(General(number, *given, isSmall));
    default:
        return {};
    }
}

// ---------------------------------------------------------------- patterns: #,##0.00

struct Piece {
    enum class Kind : std::uint8_t { Text, Digit, Point, Exponent } kind = Kind::Text;
    std::string text; // of an exponent: "E+" and its zeros
};

// A part of the pattern between semicolons.
struct Picture {
    std::vector<Piece> pieces;
    int whole = 0, places = 0;           // digits before and behind the point
    int leastWhole = 0, leastPlaces = 0; // those of them that are there in any case
    int shift = 0;                       // of the point: per cent, thousands
    bool isGrouped = false, hasExponent = false;

    explicit Picture(std::string_view pattern)
    {
        bool hasPoint = false;
        int commas = 0;
        for (std::size_t at = 0; at < pattern.size(); ++at) {
            const char c = pattern[at];
            if (c == '0' || c == '#') {
                pieces.push_back({Piece::Kind::Digit, ""});
                if (hasPoint) {
                    ++places;
                    leastPlaces = c == '0' ? places : leastPlaces;
                } else {
                    ++whole;
                    leastWhole += c == '0' || leastWhole > 0;
                    isGrouped = isGrouped || commas > 0;
                    commas = 0;
                }
            } else if (c == '.') {
                if (!hasPoint)
                    pieces.push_back({Piece::Kind::Point, ""});
                hasPoint = true;
            } else if (c == ',') {
                commas += whole > 0 && !hasPoint;
            } else if (c == '\'' || c == '"') {
                const std::size_t end = std::min(pattern.find(c, at + 1), pattern.size());
                Add(pattern.substr(at + 1, end - at - 1));
                at = end;
            } else if (c == '\\') {
                if (++at < pattern.size())
                    Add(pattern.substr(at, 1));
            } else if (const std::size_t length = ExponentAt(pattern.substr(at))) {
                pieces.push_back(
                    {hasExponent ? Piece::Kind::Text : Piece::Kind::Exponent, std::string(pattern.substr(at, length))});
                hasExponent = true;
                at += length - 1;
            } else {
                shift += c == '%' ? 2 : 0;
                Add(pattern.substr(at, 1));
            }
        }
        shift -= 3 * commas; // those before the point
    }

    std::string Fill(Digits number) const
    {
        int exponent = 0;
        if (hasExponent && !number.digits.empty()) {
            exponent = number.point - whole;
            number.point = whole;
        }
        std::string text;
        int place = whole, behind = 0;
        const int shown = hasExponent ? whole : std::max(number.point, leastWhole),
                  shownBehind = std::min(std::max(number.Places(), leastPlaces), places);
        for (const Piece &piece : pieces) {
            switch (piece.kind) {
            case Piece::Kind::Text:
                text += piece.text;
                break;
            case Piece::Kind::Exponent: {
                const bool hasSign = piece.text[1] != '0';
                text += Exponent(exponent, piece.text[0], piece.text.size() - 1 - hasSign, piece.text[1] == '+');
                break;
            }
            case Piece::Kind::Point:
            case Piece::Kind::Digit:
                if (behind > 0) {
                    if (behind <= shownBehind)
                        text += number.At(-behind);
                    ++behind;
                    break;
                }
                if (place == whole) // digits that the pattern has no place for stand before its first one
                    for (int more = shown - 1; more >= whole; --more)
                        number.Write(text, more, isGrouped);
                if (piece.kind == Piece::Kind::Point) {
                    behind = 1;
                    text += shownBehind > 0 ? "." : "";
                } else if (--place < shown) {
                    number.Write(text, place, isGrouped);
                }
            }
        }
        return text;
    }

private:
    void Add(std::string_view text) { pieces.push_back({Piece::Kind::Text, std::string(text)}); }
    // "E0", "e+00"
    static std::size_t ExponentAt(std::string_view text)
    {
        const std::size_t first = text.size() > 1 && (text[1] == '+' || text[1] == '-') ? 2 : 1;
        if ((text[0] != 'E' && text[0] != 'e') || first >= text.size() || text[first] != '0')
            return 0;
        return std::min(text.find_first_not_of('0', first), text.size());
    }
};

// The parts for positive numbers, negative ones and zero.
std::vector<std::string_view> Sections(std::string_view pattern)
{
    std::vector<std::string_view> sections;
    std::size_t begin = 0;
    for (std::size_t at = 0; at < pattern.size(); ++at) {
        if (pattern[at] == '\\') {
            ++at;
        } else if (pattern[at] == '\'' || pattern[at] == '"') {
            at = std::min(pattern.find(pattern[at], at + 1), pattern.size());
        } else if (pattern[at] == ';') {
            sections.push_back(pattern.substr(begin, at - begin));
            begin = at + 1;
        }
    }
    sections.push_back(pattern.substr(std::min(begin, pattern.size())));
    return sections;
}

} // namespace

std::optional<std::string> FormattedNumber(const Value &value, std::string_view pattern)
{
    if (pattern.empty())
        pattern = "G";
    unsigned places = 0;
    const auto end = std::from_chars(pattern.data() + 1, pattern.data() + pattern.size(), places).ptr;
    if (std::isalpha(static_cast<unsigned char>(pattern[0])) && end == pattern.data() + pattern.size() && places < 100)
        return Standard(value, pattern[0], pattern.size() > 1 ? std::optional(static_cast<int>(places)) : std::nullopt);

    const std::vector<std::string_view> sections = Sections(pattern);
    const auto sectionFor = [&](std::size_t n) { return n < sections.size() && !sections[n].empty() ? n : 0; };
    Digits number(value);
    std::size_t section = sectionFor(number.digits.empty() ? 2 : number.isNegative ? 1 : 0);
    for (;;) {
        const Picture picture(sections[section]);
        Digits rounded = number;
        rounded.point += rounded.digits.empty() ? 0 : picture.shift;
        rounded.Round(picture.hasExponent ? picture.whole + picture.places - rounded.point : picture.places);
        if (rounded.digits.empty() && sectionFor(2) != section) { // what is rounded to zero is written as zero
            section = sectionFor(2);
            number = rounded;
            continue;
        }
        return (rounded.isNegative && section == 0 ? "-" : "") + picture.Fill(rounded);
    }
}

} // namespace korvelsql
