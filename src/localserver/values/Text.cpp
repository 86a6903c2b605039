#include "localserver/values/Text.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>

namespace korvelsql
{
namespace
{
constexpr std::array<char16_t, 32> page1252 = {0x20AC, 0x81,   0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021,
                                               0x02C6, 0x2030, 0x0160, 0x2039, 0x0152, 0x8D,   0x017D, 0x8F,
                                               0x90,   0x2018, 0x2019, 0x201C, 0x201D, 0x2022, 0x2013, 0x2014,
                                               0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0x9D,   0x017E, 0x0178};

// The plain letters under U+00C0 to U+017F; a blank where there is none.
constexpr std::string_view plainLetters =
    "AAAAAAACEEEEIIIIDNOOOOO OUUUUYTSAAAAAAACEEEEIIIIDNOOOOO OUUUUYTYAAAAAACCCCCCCCDDDDEEEEEEEEEEGGGGGGGGHHHHIIIIIIIIIIIIJJKKKLLLLLLLLLLNNNNNNNNNOOOOOOOORRRRRRSSSSSSSSTTTTTTUUUUUUUUUUUUWWYYYZZZZZZS";
static_assert(plainLetters.size() == 0x180 - 0xC0);

constexpr bool IsLetter(char32_t c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}
constexpr bool IsDigit(char32_t c)
{
    return c >= '0' && c <= '9';
}

// Marks by their code, then digits, then letters without case.
constexpr std::array<uint8_t, 128> asciiWeight = [] {
    std::array<uint8_t, 128> weights{};
    uint8_t next = 0;
    for (char32_t c = 0; c < 128; c++) {
        if (!IsLetter(c) && !IsDigit(c))
            weights[c] = next++;
    }
    for (char32_t c = '0'; c <= '9'; c++)
        weights[c] = static_cast<uint8_t>(200 + c - '0');
    for (char32_t c = 'A'; c <= 'Z'; c++)
        weights[c] = weights[c + 32] = static_cast<uint8_t>(220 + c - 'A');
    return weights;
}();

struct Weight {
    uint32_t letter, accent;
};

Weight WeightOf(char32_t c)
{
    if (c < 128)
        return {asciiWeight[c] < 200 ? asciiWeight[c] : 0x200000u + asciiWeight[c], 0};
    if (c >= 0xC0 && c < 0x180 && plainLetters[c - 0xC0] != ' ')
        return {0x200000u + asciiWeight[static_cast<size_t>(plainLetters[c - 0xC0])], ToUpper(c)};
    const char32_t upper = ToUpper(c);
    return {(upper < 0xC0 || (upper >= 0x2000 && upper < 0x2C00) ? 0x1000u : 0x400000u) + upper, 0};
}

int Sign(int64_t difference)
{
    return difference < 0 ? -1 : difference > 0;
}

int CompareByWeights(std::string_view a, std::string_view b, bool withAccents = true)
{
    const Weight blank = WeightOf(' ');
    int accents = 0;
    for (size_t i = 0, j = 0; i < a.size() || j < b.size();) {
        const Weight left = i < a.size() ? WeightOf(NextCharacter(a, i)) : blank;
        const Weight right = j < b.size() ? WeightOf(NextCharacter(b, j)) : blank;
        if (left.letter != right.letter)
            return left.letter < right.letter ? -1 : 1;
        if (accents == 0 && withAccents)
            accents = Sign(int64_t{left.accent} - int64_t{right.accent});
    }
    return accents;
}

bool IsAllBlank(std::string_view text)
{
    return text.find_first_not_of(' ') == std::string_view::npos;
}

std::string Changed(std::string_view text, char32_t (*change)(char32_t))
{
    std::string result;
    result.reserve(text.size());
    for (size_t at = 0; at < text.size();)
        AppendCharacter(result, change(NextCharacter(text, at)));
    return result;
}

// A set from behind its "[" to behind its "]". Nothing when it isn't closed: such a pattern matches no text.
struct SetMatch {
    bool matches;
    size_t end;
};
std::optional<SetMatch> MatchSet(std::string_view pattern, size_t at, char32_t character, char32_t escape)
{
    const bool negated = at < pattern.size() && pattern[at] == '^';
    at += negated;
    const int64_t order = CharacterOrder(character);
    bool found = false;
    while (at < pattern.size()) {
        char32_t low = NextCharacter(pattern, at);
        if (low == ']')
            return SetMatch{found != negated, at};
        if (escape && low == escape && at < pattern.size())
            low = NextCharacter(pattern, at);
        int64_t from = CharacterOrder(low), to = from;
        if (at + 1 < pattern.size() && pattern[at] == '-' && pattern[at + 1] != ']') {
            at++;
            char32_t high = NextCharacter(pattern, at);
            if (escape && high == escape && at < pattern.size())
                high = NextCharacter(pattern, at);
            to = CharacterOrder(high);
        }
        found = found || (order >= from && order <= to);
    }
    return {};
}

} // namespace

size_t OffsetOf(std::string_view text, int64_t count)
{
    size_t offset = 0;
    for (; count > 0 && offset < text.size(); count--) {
        offset++;
        while (offset < text.size() && (text[offset] & 0xC0) == 0x80)
            offset++;
    }
    return offset;
}

int64_t CharacterCount(std::string_view text)
{
    return std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; });
}

bool IsAscii(std::string_view text)
{
    return std::ranges::none_of(text, [](char c) { return c & 0x80; });
}

char32_t NextCharacter(std::string_view text, size_t &offset)
{
    const auto first = static_cast<uint8_t>(text[offset++]);
    if (first < 0xC2)
        return first;
    const size_t more = first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3;
    if (offset + more > text.size())
        return first;
    char32_t character = first & (0x3F >> more);
    for (size_t i = 0; i < more; i++) {
        const auto next = static_cast<uint8_t>(text[offset + i]);
        if ((next & 0xC0) != 0x80)
            return first;
        character = character << 6 | (next & 0x3F);
    }
    offset += more;
    return character;
}

void AppendCharacter(std::string &text, char32_t character)
{
    const auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
    if (character < 0x80) {
        add(character);
    } else if (character < 0x800) {
        add(0xC0 | character >> 6);
        add(0x80 | (character & 0x3F));
    } else if (character < 0x10000) {
        add(0xE0 | character >> 12);
        add(0x80 | (character >> 6 & 0x3F));
        add(0x80 | (character & 0x3F));
    } else {
        add(0xF0 | character >> 18);
        add(0x80 | (character >> 12 & 0x3F));
        add(0x80 | (character >> 6 & 0x3F));
        add(0x80 | (character & 0x3F));
    }
}

char32_t ToUpper(char32_t c)
{
    if (c < 0x80)
        return c >= 'a' && c <= 'z' ? c - 32 : c;
    if (c >= 0xE0 && c <= 0xFE && c != 0xF7)
        return c - 32;
    if (c == 0xFF)
        return 0x178;
    const bool evenPairs = (c >= 0x100 && c < 0x138 && c != 0x130 && c != 0x131) || (c >= 0x14A && c < 0x178) ||
                           (c >= 0x1E00 && c < 0x1F00);
    const bool oddPairs = (c >= 0x139 && c < 0x149) || (c >= 0x179 && c < 0x17F);
    if (evenPairs)
        return c & ~char32_t{1};
    if (oddPairs)
        return c % 2 ? c : c - 1;
    if ((c >= 0x3B1 && c <= 0x3C9 && c != 0x3C2) || (c >= 0x430 && c < 0x450))
        return c - 32;
    if (c >= 0x450 && c < 0x460)
        return c - 80;
    return c;
}

char32_t ToLower(char32_t c)
{
    if (c < 0x80)
        return c >= 'A' && c <= 'Z' ? c + 32 : c;
    for (const char32_t lower : {c + 32, c + 1, c + 80}) {
        if (ToUpper(lower) == c && lower != c)
            return lower;
    }
    return c == 0x178 ? 0xFF : c;
}

std::string Upper(std::string_view text)
{
    std::string result(text);
    for (char &c : result) {
        if (c & 0x80)
            return Changed(text, ToUpper);
        if (c >= 'a' && c <= 'z')
            c = static_cast<char>(c - 32);
    }
    return result;
}

std::string Lower(std::string_view text)
{
    std::string result(text);
    for (char &c : result) {
        if (c & 0x80)
            return Changed(text, ToLower);
        if (c >= 'A' && c <= 'Z')
            c = static_cast<char>(c + 32);
    }
    return result;
}

std::string_view WithoutTrailingBlanks(std::string_view text)
{
    while (!text.empty() && text.back() == ' ')
        text.remove_suffix(1);
    return text;
}

std::string_view WithoutLeadingBlanks(std::string_view text)
{
    while (!text.empty() && text.front() == ' ')
        text.remove_prefix(1);
    return text;
}

char32_t FromCodePage(uint8_t byte)
{
    return byte >= 0x80 && byte < 0xA0 ? page1252[byte - 0x80] : byte;
}

std::optional<uint8_t> ToCodePage(char32_t c)
{
    if (c < 0x80 || (c >= 0xA0 && c < 0x100))
        return static_cast<uint8_t>(c);
    if (const auto at = std::ranges::find(page1252, c); at != page1252.end())
        return static_cast<uint8_t>(0x80 + (at - page1252.begin()));
    if (c >= 0x100 && c < 0x180) {
        const char letter = plainLetters[c - 0xC0];
        return static_cast<uint8_t>(ToUpper(c) == c ? letter : letter + 32);
    }
    return {};
}

std::optional<std::string> Narrowed(std::string_view text)
{
    bool changes = false;
    std::string result;
    for (size_t at = 0; at < text.size();) {
        const char32_t c = NextCharacter(text, at);
        if (c < 0x80) {
            result += static_cast<char>(c);
            continue;
        }
        const char32_t narrow = FromCodePage(ToCodePage(c).value_or('?'));
        changes = changes || narrow != c;
        AppendCharacter(result, narrow);
    }
    return changes ? std::optional(result) : std::nullopt;
}

std::string CodePageBytes(std::string_view text)
{
    std::string bytes;
    bytes.reserve(text.size());
    for (size_t at = 0; at < text.size();)
        bytes += static_cast<char>(ToCodePage(NextCharacter(text, at)).value_or('?'));
    return bytes;
}

std::string FromCodePageBytes(std::string_view bytes)
{
    std::string text;
    text.reserve(bytes.size());
    for (const char byte : bytes)
        AppendCharacter(text, FromCodePage(static_cast<uint8_t>(byte)));
    return text;
}

std::string Utf16Bytes(std::string_view text)
{
    std::string bytes;
    const auto add = [&](char32_t unit) {
        bytes += static_cast<char>(unit & 0xFF);
        bytes += static_cast<char>(unit >> 8);
    };
    for (size_t at = 0; at < text.size();) {
        const char32_t c = NextCharacter(text, at);
        if (c >= 0x10000) {
            add(0xD800 + ((c - 0x10000) >> 10));
            add(0xDC00 + ((c - 0x10000) & 0x3FF));
        } else {
            add(c);
        }
    }
    return bytes;
}

std::string FromUtf16Bytes(std::string_view bytes)
{
    std::string text;
    const auto unit = [&](size_t at) {
        return static_cast<char32_t>(static_cast<uint8_t>(bytes[at]) | static_cast<uint8_t>(bytes[at + 1]) << 8);
    };
    for (size_t at = 0; at + 1 < bytes.size(); at += 2) {
        char32_t c = unit(at);
        if (c >= 0xD800 && c < 0xDC00 && at + 3 < bytes.size()) {
            c = 0x10000 + ((c - 0xD800) << 10) + (unit(at + 2) - 0xDC00);
            at += 2;
        }
        AppendCharacter(text, c);
    }
    return text;
}

int CompareTexts(std::string_view a, std::string_view b)
{
    const size_t common = std::min(a.size(), b.size());
    size_t i = 0;
    for (uint64_t left, right; i + sizeof left <= common; i += sizeof left) { // most keys begin alike
        std::memcpy(&left, a.data() + i, sizeof left);
        std::memcpy(&right, b.data() + i, sizeof right);
        if (left != right) {
            i += static_cast<size_t>(std::countr_zero(left ^ right)) / 8;
            break;
        }
    }
    for (; i < common; i++) {
        const auto left = static_cast<uint8_t>(a[i]), right = static_cast<uint8_t>(b[i]);
        if (left == right)
            continue;
        if ((left | right) & 0x80)
            return CompareByWeights(a, b);
        if (asciiWeight[left] != asciiWeight[right])
            return asciiWeight[left] < asciiWeight[right] ? -1 : 1;
    }
    const bool leftIsLonger = a.size() > common;
    for (const char c : leftIsLonger ? a.substr(common) : b.substr(common)) {
        if (c & 0x80)
            return CompareByWeights(a, b);
        if (c != ' ')
            return (asciiWeight[static_cast<uint8_t>(c)] > asciiWeight[' ']) == leftIsLonger ? 1 : -1;
    }
    return 0;
}

int CompareCodes(std::string_view a, std::string_view b)
{
    a = WithoutTrailingBlanks(a);
    b = WithoutTrailingBlanks(b);
    return Sign(a.compare(b));
}

int CompareWithCase(std::string_view a, std::string_view b)
{
    const int order = CompareTexts(a, b);
    return order ? order : -CompareCodes(a, b);
}

int CompareWithoutAccents(std::string_view a, std::string_view b)
{
    return CompareByWeights(a, b, false);
}

int64_t CharacterOrder(char32_t character)
{
    const Weight weight = WeightOf(character);
    return int64_t{weight.letter} << 32 | weight.accent;
}

bool SameCharacter(char32_t a, char32_t b)
{
    return a == b || ToUpper(a) == ToUpper(b);
}

std::string WithoutAccents(std::string_view text)
{
    return Changed(text, [](char32_t c) {
        const char letter = c >= 0xC0 && c < 0x180 ? plainLetters[c - 0xC0] : ' ';
        return letter == ' ' ? c : static_cast<char32_t>(letter);
    });
}

constexpr char32_t apart = 0xF0000; // where no letter is that the collation KORVEL takes for another one

std::string WithCase(std::string_view text)
{
    return Changed(text, [](char32_t c) -> char32_t { return c < 0x80 && ToUpper(c) == c ? c : c + apart; });
}

std::string WithoutCase(std::string_view text)
{
    return Changed(text, [](char32_t c) -> char32_t { return c < apart ? c : c - apart; });
}

bool Like(std::string_view text, std::string_view pattern, char32_t escape, bool isUnicode)
{
    size_t t = 0, p = 0;
    size_t afterPercent = std::string_view::npos, retryAt = 0; // where the last % may take one character more
    const auto retry = [&] {
        if (afterPercent == std::string_view::npos || retryAt >= text.size())
            return false;
        NextCharacter(text, retryAt);
        t = retryAt;
        p = afterPercent;
        return true;
    };
    while (true) {
        if (p == pattern.size()) {
            if (t == text.size() || (!isUnicode && IsAllBlank(text.substr(t))))
                return true;
            if (!retry())
                return false;
            continue;
        }
        size_t next = p;
        char32_t c = NextCharacter(pattern, next);
        bool isLiteral = false;
        if (escape && c == escape && next < pattern.size()) {
            c = NextCharacter(pattern, next);
            isLiteral = true;
        }
        if (!isLiteral && c == '%') {
            if (next == pattern.size())
                return true;
            p = afterPercent = next;
            retryAt = t;
            continue;
        }
        if (t == text.size()) {
            // An unclosed set or a missing character: no later start can help, the text is at its end.
            return false;
        }
        size_t nextText = t;
        const char32_t character = NextCharacter(text, nextText);
        bool matches;
        if (!isLiteral && c == '_') {
            matches = true;
        } else if (!isLiteral && c == '[') {
            const auto set = MatchSet(pattern, next, character, escape);
            if (!set)
                return false;
            matches = set->matches;
            next = set->end;
        } else {
            matches = SameCharacter(c, character);
        }
        if (matches) {
            p = next;
            t = nextText;
        } else if (!retry()) {
            return false;
        }
    }
}

int64_t PatternIndex(std::string_view pattern, std::string_view text)
{
    if (pattern.empty() || pattern.front() != '%')
        return !pattern.empty() && Like(text, pattern, 0) ? 1 : 0;
    while (!pattern.empty() && pattern.front() == '%')
        pattern.remove_prefix(1);
    if (pattern.empty())
        return 1;
    int64_t position = 1;
    for (size_t at = 0; at < text.size(); position++) {
        if (Like(text.substr(at), pattern, 0))
            return position;
        NextCharacter(text, at);
    }
    return 0;
}

std::optional<Place> Find(std::string_view what, std::string_view text, size_t from)
{
    if (what.empty())
        return {};
    size_t afterFirst = 0;
    const char32_t first = ToUpper(NextCharacter(what, afterFirst));
    for (size_t at = from; at < text.size();) {
        const size_t begin = at;
        if (ToUpper(NextCharacter(text, at)) != first)
            continue;
        size_t wanted = afterFirst, have = at;
        bool whole = true;
        while (wanted < what.size()) {
            if (have >= text.size() || !SameCharacter(NextCharacter(what, wanted), NextCharacter(text, have))) {
                whole = false;
                break;
            }
        }
        if (whole)
            return Place{begin, have};
    }
    return {};
}

} // namespace korvelsql
