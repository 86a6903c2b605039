#pragma once

#include "localserver/driver/Odbc.h"

#include <string>
#include <string_view>

namespace korvelsql
{
// Texts of the caller. Inside the driver all is UTF-8; the narrow functions take and give UTF-8 too, the wide ones
// UTF-16.

std::string NarrowIn(std::string_view bytes);
std::string FromUtf16(const SQLWCHAR *text, std::size_t units);
std::u16string ToUtf16(std::string_view text);

// A text that is passed in: its length in bytes or units, or SQL_NTS. A null pointer is an empty text.
std::string TextIn(const SQLCHAR *text, SQLLEN length);
std::string TextIn(const SQLWCHAR *text, SQLLEN length);

// A text that is handed out, cut to the buffer and terminated. False when it was cut. `room` and the length told are in
// characters: bytes of the narrow functions, units of the wide ones.
template <class Length> bool TextOut(std::string_view text, SQLCHAR *buffer, SQLLEN room, Length *length);
template <class Length> bool TextOut(std::string_view text, SQLWCHAR *buffer, SQLLEN room, Length *length);

// The same where ODBC counts in bytes for both.
template <class Char, class Length> bool BytesOut(std::string_view text, void *buffer, SQLLEN room, Length *length)
{
    const bool whole = TextOut(text, static_cast<Char *>(buffer), room / SQLLEN(sizeof(Char)), length);
    if (length)
        *length = static_cast<Length>(*length * sizeof(Char));
    return whole;
}

} // namespace korvelsql
