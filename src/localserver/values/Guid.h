#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace korvelsql
{
// A uniqueidentifier has 16 bytes as a program holds it (the first three groups little-endian). SQL Server compares the
// last group first; in SQLite the bytes are kept in that order.
std::string GuidToStored(std::string_view bytes);
std::string GuidFromStored(std::string_view stored);
std::string GuidText(std::string_view bytes);                // "6F9619FF-8B86-D011-B42D-00C04FC964FF"
std::optional<std::string> ParseGuid(std::string_view text); // with or without braces
std::string NewGuid();

} // namespace korvelsql
