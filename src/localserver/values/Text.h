#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace korvelsql
{
// Texts are UTF-8. A char or varchar holds only characters of code page 1252, so that its length in characters is its
// length in bytes for SQL Server.

// Where character number `count` begins (bytes from the start); the text's size when it is shorter.
size_t OffsetOf(std::string_view text, int64_t count);
int64_t CharacterCount(std::string_view text);
bool IsAscii(std::string_view text);

char32_t NextCharacter(std::string_view text, size_t &offset); // moves on; bytes that are no UTF-8 stand for themselves
bool IsCurrency(char32_t c);                                   // a sign that may stand before money
void AppendCharacter(std::string &text, char32_t character);
char32_t ToUpper(char32_t character);
char32_t ToLower(char32_t character);
std::string Upper(std::string_view text);
std::string Lower(std::string_view text);

std::string_view WithoutTrailingBlanks(std::string_view text);
std::string_view WithoutLeadingBlanks(std::string_view text);

char32_t FromCodePage(uint8_t byte);
std::optional<uint8_t> ToCodePage(char32_t character); // with the nearest letter where the page lacks one
// The text with '?' for what code page 1252 lacks; empty optional: nothing to change.
std::optional<std::string> Narrowed(std::string_view text);
std::string CodePageBytes(std::string_view text);
std::string FromCodePageBytes(std::string_view bytes);
std::string Utf16Bytes(std::string_view text); // little-endian
std::string FromUtf16Bytes(std::string_view bytes);

// The collation KORVEL: no case, trailing blanks don't count, accents do. Marks come before digits, digits before
// letters.
int CompareTexts(std::string_view a, std::string_view b);
int CompareWithCase(std::string_view a, std::string_view b);       // ..._CS_AS: small letters before capital ones
int CompareWithoutAccents(std::string_view a, std::string_view b); // ..._CI_AI
int CompareCodes(std::string_view a, std::string_view b);          // ..._BIN
bool SameCharacter(char32_t a, char32_t b);
// Where a character stands in the order: what ranges like [a-f] in LIKE go by.
int64_t CharacterOrder(char32_t character);

// Like and Find take letters without case, and accents apart. For other collations they get texts in which the letters
// differ as they do there: none by its accent, or small ones from capitals, which WithoutCase takes back.
std::string WithoutAccents(std::string_view text);
std::string WithCase(std::string_view text);
std::string WithoutCase(std::string_view text);

// LIKE with % _ [set] [^set]; escape 0 for none. Trailing blanks count in the pattern, not in the text.
bool Like(std::string_view text, std::string_view pattern, char32_t escape, bool isUnicode = false);
int64_t PatternIndex(std::string_view pattern, std::string_view text);
// The next place of a text in another from a byte offset on, whatever the letter case: its first byte and the one after
// it.
struct Place {
    size_t begin, end;
};
std::optional<Place> Find(std::string_view what, std::string_view text, size_t from = 0);

} // namespace korvelsql
