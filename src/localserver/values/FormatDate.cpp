#include "localserver/values/DateTime.h"
#include "localserver/values/Format.h"

#include <algorithm>
#include <array>

namespace korvelsql
{
namespace
{
std::string Padded(std::int64_t number, std::size_t length)
{
    const std::string text = std::to_string(number);
    return std::string(length - std::min(length, text.size()), '0') + text;
}

// f: as many digits as letters; F: without zeros at the end.
std::string Fraction(std::int64_t ticks, std::size_t length, bool isTrimmed)
{
    std::string text = Padded(ticks % ticksPerSecond, 7).substr(0, length);
    if (isTrimmed)
        text.erase(text.find_last_not_of('0') + 1);
    return text;
}

// Walks through a pattern: texts in quotes and behind a backslash stay as they are; meaning(letter, length) tells what
// a run of one letter stands for, or nothing where it can't stand.
template <class Meaning> std::optional<std::string> Filled(std::string_view pattern, Meaning meaning)
{
    std::string text;
    for (std::size_t at = 0; at < pattern.size();) {
        const char c = pattern[at];
        if (c == '\'' || c == '"') {
            const std::size_t end = pattern.find(c, at + 1);
            if (end == pattern.npos)
                return {};
            text += pattern.substr(at + 1, end - at - 1);
            at = end + 1;
        } else if (c == '\\') {
            if (at + 1 == pattern.size())
                return {};
            text += pattern[at + 1];
            at += 2;
        } else if (c == '%') { // before a letter that stands alone
            ++at;
        } else {
            const std::size_t length = std::min(pattern.find_first_not_of(c, at), pattern.size()) - at;
            const std::optional<std::string> part = meaning(c, length);
            if (!part)
                return {};
            if (c == 'F' && part->empty() && text.ends_with('.')) // no fraction, no point
                text.pop_back();
            text += *part;
            at += length;
        }
    }
    return text;
}

std::string Zone(int offset, std::size_t length)
{
    const int minutes = std::abs(offset);
    return (offset < 0 ? "-" : "+") + Padded(minutes / 60, std::min<std::size_t>(length, 2)) +
           (length > 2 ? ":" + Padded(minutes % 60, 2) : "");
}

constexpr std::array days = {"Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday", "Sunday"};

// What a letter stands for that is the whole pattern.
std::string_view Standard(char letter, bool hasOffset)
{
    switch (letter) {
    case 'd':
        return "M/d/yyyy";
    case 'D':
        return "dddd, MMMM d, yyyy";
    case 'f':
        return "dddd, MMMM d, yyyy h:mm tt";
    case 'F':
    case 'U':
        return "dddd, MMMM d, yyyy h:mm:ss tt";
    case 'g':
        return "M/d/yyyy h:mm tt";
    case 'G':
        return "M/d/yyyy h:mm:ss tt";
    case 'M':
    case 'm':
        return "MMMM d";
    case 'O':
    case 'o':
        return hasOffset ? "yyyy-MM-ddTHH:mm:ss.fffffffzzz" : "yyyy-MM-ddTHH:mm:ss.fffffff";
    case 'R':
    case 'r':
        return "ddd, dd MMM yyyy HH:mm:ss 'GMT'";
    case 's':
        return "yyyy-MM-ddTHH:mm:ss";
    case 't':
        return "h:mm tt";
    case 'T':
        return "h:mm:ss tt";
    case 'u':
        return "yyyy-MM-dd HH:mm:ss'Z'";
    case 'Y':
    case 'y':
        return "MMMM yyyy";
    default:
        return "";
    }
}

void MoveBy(Moment &moment, int minutes)
{
    const std::int64_t ticks = moment.day * ticksPerDay + moment.ticks + minutes * 60 * ticksPerSecond;
    moment.day = ticks / ticksPerDay;
    moment.ticks = ticks % ticksPerDay;
}

// A time of day is a span of time for .NET: every sign between the letters has to be marked as a text.
std::optional<std::string> FormattedTime(std::int64_t ticks, std::string_view pattern)
{
    if (pattern.empty() || pattern == "c" || pattern == "t" || pattern == "T")
        pattern = ticks % ticksPerSecond ? R"(hh\:mm\:ss\.fffffff)" : R"(hh\:mm\:ss)";
    else if (pattern == "g")
        pattern = ticks % ticksPerSecond ? R"(h\:mm\:ss\.FFFFFFF)" : R"(h\:mm\:ss)";
    else if (pattern == "G")
        pattern = R"('0:'hh\:mm\:ss\.fffffff)";
    else if (pattern.size() == 1)
        return {};
    const std::int64_t seconds = ticks / ticksPerSecond;
    return Filled(pattern, [&](char letter, std::size_t length) -> std::optional<std::string> {
        if (length > (letter == 'd' ? 8u : letter == 'f' || letter == 'F' ? 7u : 2u))
            return {};
        switch (letter) {
        case 'd':
            return Padded(0, length);
        case 'h':
            return Padded(seconds / 3600, length);
        case 'm':
            return Padded(seconds / 60 % 60, length);
        case 's':
            return Padded(seconds % 60, length);
        case 'f':
        case 'F':
            return Fraction(ticks, length, letter == 'F');
        default:
            return {};
        }
    });
}

} // namespace

std::optional<std::string> FormattedDate(const Value &value, std::string_view pattern, int offset)
{
    Moment moment = MomentOf(value);
    const bool hasOffset = value.GetType().id == TypeId::DateTimeOffset;
    if (value.GetType().id == TypeId::Time)
        return FormattedTime(moment.ticks, pattern);
    if (pattern.size() <= 1) {
        const char letter = pattern.empty() ? 'G' : pattern[0];
        if (letter == 'U' && hasOffset)
            return {};
        if (letter == 'U' || (hasOffset && std::string_view("Rru").find(letter) != std::string_view::npos))
            MoveBy(moment, hasOffset ? -moment.offset : -offset); // in UTC
        pattern = Standard(letter, hasOffset);
        if (pattern.empty())
            return {};
    }
    const CivilDate date = DateOfDays(moment.day);
    const std::int64_t seconds = moment.ticks / ticksPerSecond, hour = seconds / 3600;
    return Filled(pattern, [&](char letter, std::size_t length) -> std::optional<std::string> {
        const std::size_t two = std::min<std::size_t>(length, 2);
        const std::string day = days[static_cast<std::size_t>(moment.day % 7)], month = monthNames[date.month - 1];
        switch (letter) {
        case 'd':
            return length > 3 ? day : length == 3 ? day.substr(0, 3) : Padded(date.day, length);
        case 'M':
            return length > 3 ? month : length == 3 ? month.substr(0, 3) : Padded(date.month, length);
        case 'y':
            return length > 2 ? Padded(date.year, length) : Padded(date.year % 100, length);
        case 'h':
            return Padded((hour + 11) % 12 + 1, two);
        case 'H':
            return Padded(hour, two);
        case 'm':
            return Padded(seconds / 60 % 60, two);
        case 's':
            return Padded(seconds % 60, two);
        case 't':
            return std::string(hour < 12 ? "AM" : "PM").substr(0, two);
        case 'g':
            return "A.D.";
        case 'f':
        case 'F':
            return length > 7 ? std::nullopt : std::optional(Fraction(moment.ticks, length, letter == 'F'));
        case 'z':
            return Zone(hasOffset ? moment.offset : offset, length);
        case 'K':
            return hasOffset ? Zone(moment.offset, 3) : "";
        default:
            return std::string(length, letter);
        }
    });
}

} // namespace korvelsql
