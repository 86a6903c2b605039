#include "localserver/driver/Template.h"

#include "localserver/driver/Diagnostics.h"
#include "localserver/server/Names.h"

#include <array>

namespace korvelsql
{
namespace
{
// The end of what begins at `at`, when it is a text, a quoted name or a comment; else `at`.
std::size_t SkipQuoted(std::string_view text, std::size_t at)
{
    const char first = text[at];
    if (first == '\'' || first == '"' || first == '[') {
        const char last = first == '[' ? ']' : first;
        for (std::size_t end = at + 1; end < text.size(); ++end) {
            if (text[end] != last)
                continue;
            if (end + 1 >= text.size() || text[end + 1] != last)
                return end + 1;
            ++end; // doubled: a character of the text
        }
        return text.size();
    }
    if (text.substr(at, 2) == "--") {
        const auto end = text.find('\n', at);
        return end == text.npos ? text.size() : end;
    }
    if (text.substr(at, 2) == "/*") {
        int depth = 1; // comments nest
        std::size_t end = at + 2;
        for (; end < text.size() && depth > 0; ++end) {
            if (text.substr(end, 2) == "/*")
                ++depth, ++end;
            else if (text.substr(end, 2) == "*/")
                --depth, ++end;
        }
        return end;
    }
    return at;
}

bool TakeWord(std::string_view &text, std::string_view word)
{
    const std::string_view rest = text.substr(std::min(text.size(), text.find_first_not_of(" \t\r\n")));
    if (!SameName(rest.substr(0, word.size()), word))
        return false;
    const std::string_view after = rest.substr(word.size());
    if (!after.empty() && (std::isalnum(static_cast<unsigned char>(after.front())) || after.front() == '_'))
        return false;
    text = after;
    return true;
}

// ODBC's functions that T-SQL writes otherwise. An own name with a bracket takes the place of ODBC's bracket, too.
struct Renamed {
    std::string_view odbc, own, last = {}; // last: a further argument
};
constexpr std::array renamed = std::to_array<Renamed>({
    {"UCASE", "UPPER"},
    {"LCASE", "LOWER"},
    {"LENGTH", "LEN"},
    {"LOCATE", "CHARINDEX"},
    {"IFNULL", "ISNULL"},
    {"NOW", "GETDATE"},
    {"CURDATE", "CONVERT(varchar(10), GETDATE()", ", 120"},
    {"CURTIME", "CONVERT(varchar(8), GETDATE()", ", 108"},
    {"DATABASE", "DB_NAME"},
    {"USER", "USER_NAME"},
    {"TRUNCATE", "ROUND", ", 1"},
    {"DAYNAME", "DATENAME(weekday, "},
    {"MONTHNAME", "DATENAME(month, "},
    {"DAYOFMONTH", "DAY"},
    {"DAYOFWEEK", "DATEPART(weekday, "},
    {"DAYOFYEAR", "DATEPART(dayofyear, "},
    {"WEEK", "DATEPART(week, "},
    {"QUARTER", "DATEPART(quarter, "},
    {"HOUR", "DATEPART(hour, "},
    {"MINUTE", "DATEPART(minute, "},
    {"SECOND", "DATEPART(second, "},
});

} // namespace

Template::Template(std::string_view text)
{
    pieces.emplace_back();
    if (text.find_first_of("?{") == text.npos)
        pieces.back().text = text;
    else
        Translate(text, false);
}

void Template::Marker(bool inCall)
{
    ++markers;
    if (inCall) {
        pieces.back().argument = markers;
        pieces.emplace_back();
    } else {
        pieces.back().text += "@P" + std::to_string(markers);
    }
}

void Template::Translate(std::string_view text, bool inCall)
{
    std::size_t copied = 0;
    const auto copyTo = [&](std::size_t end) {
        pieces.back().text += text.substr(copied, end - copied);
        copied = end;
    };
    for (std::size_t at = 0; at < text.size();) {
        const char c = text[at];
        if (c == '?') {
            copyTo(at);
            Marker(inCall);
            copied = ++at;
        } else if (c == '{') {
            std::size_t end = at + 1;
            for (int depth = 1; end < text.size(); ++end) {
                if (const std::size_t skipped = SkipQuoted(text, end); skipped > end)
                    end = skipped - 1;
                else if (text[end] == '{')
                    ++depth;
                else if (text[end] == '}' && --depth == 0)
                    break;
            }
            if (end >= text.size())
                throw Failure{"42000", "Syntax error or access violation: a { without its }"};
            copyTo(at);
            Escape(text.substr(at + 1, end - at - 1));
            copied = at = end + 1;
        } else {
            const std::size_t skipped = SkipQuoted(text, at);
            at = skipped > at ? skipped : at + 1;
        }
    }
    copyTo(text.size());
}

void Template::Escape(std::string_view inside)
{
    std::string_view rest = inside;
    const bool returns = !Trimmed(rest).empty() && Trimmed(rest).front() == '?';
    if (returns) {
        rest = rest.substr(rest.find('?') + 1);
        rest = rest.substr(std::min(rest.size(), rest.find_first_not_of(" \t\r\n")));
        if (rest.empty() || rest.front() != '=')
            throw Failure{"42000", "Syntax error or access violation"};
        rest.remove_prefix(1);
    }
    if (TakeWord(rest, "call")) {
        pieces.back().text += "EXECUTE ";
        if (returns) {
            Marker(false);
            pieces.back().text += " = ";
        }
        // The name, with the brackets or quotes that it may have, and the arguments without theirs.
        rest = Trimmed(rest);
        std::size_t open = 0;
        while (open < rest.size() && rest[open] != '(') {
            const std::size_t skipped = SkipQuoted(rest, open);
            open = skipped > open ? skipped : open + 1;
        }
        pieces.back().text += std::string(Trimmed(rest.substr(0, open))) + " ";
        if (open < rest.size()) {
            if (rest.back() != ')')
                throw Failure{"42000", "Syntax error or access violation: a ( without its )"};
            Translate(Trimmed(rest.substr(open + 1, rest.size() - open - 2)), true);
        }
    } else if (returns) {
        throw Failure{"42000", "Syntax error or access violation"};
    } else if (TakeWord(rest, "d") || TakeWord(rest, "t") || TakeWord(rest, "ts") || TakeWord(rest, "guid") ||
               TakeWord(rest, "oj")) {
        Translate(Trimmed(rest), false);
    } else if (TakeWord(rest, "escape")) {
        pieces.back().text += "ESCAPE ";
        Translate(Trimmed(rest), false);
    } else if (TakeWord(rest, "fn")) {
        rest = Trimmed(rest);
        if (std::string_view after = rest; TakeWord(after, "MOD")) // nothing to call in T-SQL
            throw Failure{"HYC00", "Optional feature not implemented: {fn MOD}; use the operator %"};
        std::string_view last;
        for (const Renamed &each : renamed)
            if (std::string_view after = rest; TakeWord(after, each.odbc)) {
                pieces.back().text += each.own;
                after = Trimmed(after);
                rest = each.own.find('(') == each.own.npos ? after : after.substr(after.starts_with('('));
                last = each.last;
                break;
            }
        const bool isClosed = rest.ends_with(')');
        Translate(rest.substr(0, rest.size() - isClosed), false);
        pieces.back().text += std::string(last) + (isClosed ? ")" : "");
    } else {
        throw Failure{"42000",
                      "Syntax error or access violation: unknown escape {" + std::string(inside.substr(0, 40)) + "}"};
    }
}

std::string Template::Text(const std::function<Use(std::size_t)> &use) const
{
    std::string text;
    for (const Piece &piece : pieces) {
        text += piece.text;
        if (piece.argument == 0)
            continue;
        const Use how = use(piece.argument);
        text += how == Use::Default ? "DEFAULT" : "@P" + std::to_string(piece.argument);
        if (how == Use::Output)
            text += " OUTPUT";
    }
    return text;
}

} // namespace korvelsql
