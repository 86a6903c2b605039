#include "localserver/values/Guid.h"

#include <openssl/rand.h>

#include <array>

namespace korvelsql
{
namespace
{
constexpr size_t guidSize = 16;
constexpr std::array<size_t, guidSize> comparisonOrder = {10, 11, 12, 13, 14, 15, 8, 9, 6, 7, 4, 5, 0, 1, 2, 3};
// The bytes in the order in which their digits are written.
constexpr std::array<size_t, guidSize> writtenOrder = {3, 2, 1, 0, 5, 4, 7, 6, 8, 9, 10, 11, 12, 13, 14, 15};

bool HasDashBefore(size_t written)
{
    return written == 4 || written == 6 || written == 8 || written == 10;
}

int HexDigit(char c)
{
    if (c >= '0' && c <= '9')
        return c - '0';
    const char lower = static_cast<char>(c | 32);
    return lower >= 'a' && lower <= 'f' ? lower - 'a' + 10 : -1;
}

} // namespace

std::string GuidToStored(std::string_view bytes)
{
    std::string stored(guidSize, '\0');
    for (size_t i = 0; i < guidSize && bytes.size() == guidSize; i++)
        stored[i] = bytes[comparisonOrder[i]];
    return stored;
}

std::string GuidFromStored(std::string_view stored)
{
    std::string bytes(guidSize, '\0');
    for (size_t i = 0; i < guidSize && stored.size() == guidSize; i++)
        bytes[comparisonOrder[i]] = stored[i];
    return bytes;
}

std::string GuidText(std::string_view bytes)
{
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string text;
    for (size_t i = 0; i < guidSize; i++) {
        if (HasDashBefore(i))
            text += '-';
        const auto byte = static_cast<unsigned char>(bytes[writtenOrder[i]]);
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

std::optional<std::string> ParseGuid(std::string_view text)
{
    constexpr size_t textSize = 36;
    if (!text.empty() && text.front() == '{') {
        if (text.size() < textSize + 2 || text[textSize + 1] != '}')
            return {};
        text.remove_prefix(1);
    }
    if (text.size() < textSize)
        return {};
    std::string bytes(guidSize, '\0');
    size_t at = 0;
    for (size_t i = 0; i < guidSize; i++) {
        if (HasDashBefore(i) && text[at++] != '-')
            return {};
        const int high = HexDigit(text[at]), low = HexDigit(text[at + 1]);
        if (high < 0 || low < 0)
            return {};
        bytes[writtenOrder[i]] = static_cast<char>(high * 16 + low);
        at += 2;
    }
    return bytes;
}

std::string NewGuid()
{
    std::array<unsigned char, guidSize> random{};
    RAND_bytes(random.data(), guidSize);
    random[7] = (random[7] & 0x0F) | 0x40; // version 4: random
    random[8] = (random[8] & 0x3F) | 0x80;
    return std::string(random.begin(), random.end());
}

} // namespace korvelsql
