#pragma once

#include <algorithm>
#include <string>
#include <string_view>

namespace korvelsql
{
// Names of logins, databases and procedures are told apart without case; only ASCII letters have one here.
inline char Lower(char c)
{
    return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
}

inline std::string Lower(std::string_view text)
{
    std::string lower(text);
    std::transform(lower.begin(), lower.end(), lower.begin(), [](char c) { return Lower(c); });
    return lower;
}

inline bool SameName(std::string_view a, std::string_view b)
{
    return a.size() == b.size() &&
           std::equal(a.begin(), a.end(), b.begin(), [](char x, char y) { return Lower(x) == Lower(y); });
}

// The name under which rights on an object are kept: "Wages" of dbo, "hiring.Wages", "dbo.Wages.Old".
inline std::string GuardedName(const std::string &schema, const std::string &name)
{
    const bool isPlain = SameName(schema, "dbo") && name.find('.') == name.npos;
    return isPlain ? name : schema + "." + name;
}

inline std::string_view Trimmed(std::string_view text)
{
    const auto first = text.find_first_not_of(" \t\r\n");
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
}

} // namespace korvelsql
