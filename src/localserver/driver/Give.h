// How values reach the caller's buffers, and texts come from there.
#pragma once

#include "localserver/driver/Attributes.h"
#include "localserver/driver/Diagnostics.h"
#include "localserver/driver/Strings.h"

#include <cstring>

namespace korvelsql
{
inline const char *const cutText = "String data, right truncation";

template <class Char, class Length>
void Give(Diagnostics &diagnostics, const std::string &text, Char *buffer, SQLLEN room, Length *length)
{
    if (!TextOut(text, buffer, room, length))
        diagnostics.Warn("01004", cutText);
}

// Hands out a text, a number or a pointer where the length is in bytes.
template <class Char, class Length>
void Give(Diagnostics &diagnostics, const AttributeValue &attribute, SQLPOINTER buffer, SQLLEN room, Length *length)
{
    if (const std::string *text = std::get_if<std::string>(&attribute.value)) {
        if (!BytesOut<Char>(*text, buffer, room, length))
            diagnostics.Warn("01004", cutText);
        return;
    }
    const auto size = static_cast<std::size_t>(attribute.size);
    if (const SQLULEN *number = std::get_if<SQLULEN>(&attribute.value); number && buffer)
        std::memcpy(buffer, number, size); // little-endian: the low bytes come first
    else if (buffer)
        std::memcpy(buffer, &std::get<SQLPOINTER>(attribute.value), sizeof(SQLPOINTER));
    if (length)
        *length = static_cast<Length>(size);
}

template <class Char> TextReader ReaderOf(SQLPOINTER value, SQLINTEGER length)
{
    return [value, length] {
        return TextIn(static_cast<const Char *>(value), length < 0 ? length : length / SQLINTEGER(sizeof(Char)));
    };
}

} // namespace korvelsql
