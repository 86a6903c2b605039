#include "localserver/language/SqlText.h"

namespace korvelsql
{
std::string Fill(std::string_view pattern, std::span<const std::string> operands)
{
    std::string sql;
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        if (pattern[i] != '$' || i + 1 == pattern.size() || pattern[i + 1] < '1' || pattern[i + 1] > '9') {
            sql += pattern[i];
            continue;
        }
        std::size_t number = 0;
        while (i + 1 < pattern.size() && pattern[i + 1] >= '0' && pattern[i + 1] <= '9')
            number = number * 10 + static_cast<std::size_t>(pattern[++i] - '0');
        if (number <= operands.size())
            sql += operands[number - 1];
    }
    return sql;
}

std::string LiteralSql(const Value &value)
{
    const std::string sql = value.Literal();
    return !sql.empty() && sql[0] == '-' ? "(" + sql + ")" : sql;
}

std::string Join(std::span<const std::string> parts, std::string_view word)
{
    if (parts.size() == 1)
        return parts[0];
    if (parts.size() > 8) {
        const std::size_t half = parts.size() / 2;
        return "(" + Join(parts.first(half), word) + std::string(word) + Join(parts.subspan(half), word) + ")";
    }
    std::string sql = "(" + parts[0];
    for (const std::string &part : parts.subspan(1))
        sql.append(word).append(part);
    return sql + ")";
}

} // namespace korvelsql
