#include "localserver/driver/Strings.h"

#include "localserver/values/Text.h"

#include <algorithm>
#include <cstring>

namespace korvelsql
{
std::string FromUtf16(const SQLWCHAR *text, std::size_t units)
{
    std::string result;
    result.reserve(units);
    for (std::size_t i = 0; i < units; ++i) {
        const char32_t unit = text[i];
        if (unit < 0x80) {
            result += static_cast<char>(unit);
        } else if (unit >= 0xD800 && unit < 0xDC00 && i + 1 < units && text[i + 1] >= 0xDC00 && text[i + 1] < 0xE000) {
            AppendCharacter(result, 0x10000 + ((unit - 0xD800) << 10) + (text[++i] - 0xDC00));
        } else {
            AppendCharacter(result, unit >= 0xD800 && unit < 0xE000 ? 0xFFFD : unit);
        }
    }
    return result;
}

std::u16string ToUtf16(std::string_view text)
{
    std::u16string result;
    result.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) {
        const auto byte = static_cast<unsigned char>(text[at]);
        if (byte < 0x80) {
            result += static_cast<char16_t>(byte);
            ++at;
            continue;
        }
        const char32_t character = NextCharacter(text, at);
        if (character < 0x10000) {
            result += static_cast<char16_t>(character);
        } else {
            result += static_cast<char16_t>(0xD800 + ((character - 0x10000) >> 10));
            result += static_cast<char16_t>(0xDC00 + ((character - 0x10000) & 0x3FF));
        }
    }
    return result;
}

namespace
{
bool IsUtf8(std::string_view text)
{
    for (std::size_t at = 0; at < text.size();) {
        const auto first = static_cast<unsigned char>(text[at++]);
        if (first < 0x80)
            continue;
        int more = first >= 0xC2 && first < 0xE0   ? 1
                   : first >= 0xE0 && first < 0xF0 ? 2
                   : first >= 0xF0 && first < 0xF5 ? 3
                                                   : 0;
        if (more == 0)
            return false;
        for (; more > 0; --more, ++at)
            if (at >= text.size() || (text[at] & 0xC0) != 0x80)
                return false;
    }
    return true;
}

} // namespace

// A program that speaks another language than UTF-8 speaks Western European: nothing else is ever stored.
std::string NarrowIn(std::string_view bytes)
{
    return IsUtf8(bytes) ? std::string(bytes) : FromCodePageBytes(bytes);
}

std::string TextIn(const SQLCHAR *text, SQLLEN length)
{
    if (!text)
        return {};
    const char *bytes = reinterpret_cast<const char *>(text);
    return NarrowIn(length < 0 ? std::string_view(bytes) : std::string_view(bytes, static_cast<std::size_t>(length)));
}

std::string TextIn(const SQLWCHAR *text, SQLLEN length)
{
    if (!text)
        return {};
    if (length < 0)
        for (length = 0; text[length];)
            ++length;
    return FromUtf16(text, static_cast<std::size_t>(length));
}

template <class Length> bool TextOut(std::string_view text, SQLCHAR *buffer, SQLLEN room, Length *length)
{
    if (length)
        *length = static_cast<Length>(text.size());
    if (!buffer || room <= 0)
        return !buffer;
    std::size_t size = std::min(text.size(), static_cast<std::size_t>(room) - 1);
    while (size < text.size() && size > 0 && (text[size] & 0xC0) == 0x80)
        --size; // no half characters
    std::memcpy(buffer, text.data(), size);
    buffer[size] = 0;
    return size == text.size();
}

template <class Length> bool TextOut(std::string_view text, SQLWCHAR *buffer, SQLLEN room, Length *length)
{
    const std::u16string wide = ToUtf16(text);
    if (length)
        *length = static_cast<Length>(wide.size());
    if (!buffer || room <= 0)
        return !buffer;
    const std::size_t size = std::min(wide.size(), static_cast<std::size_t>(room) - 1);
    std::memcpy(buffer, wide.data(), size * sizeof(SQLWCHAR));
    buffer[size] = 0;
    return size == wide.size();
}

template bool TextOut(std::string_view, SQLCHAR *, SQLLEN, SQLSMALLINT *);
template bool TextOut(std::string_view, SQLCHAR *, SQLLEN, SQLINTEGER *);
template bool TextOut(std::string_view, SQLWCHAR *, SQLLEN, SQLSMALLINT *);
template bool TextOut(std::string_view, SQLWCHAR *, SQLLEN, SQLINTEGER *);

} // namespace korvelsql
