#include "localserver/values/DateTime.h"

#include "localserver/values/Text.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <vector>

namespace korvelsql
{
const char *const monthNames[12] = {"January", "February", "March",     "April",   "May",      "June",
                                    "July",    "August",   "September", "October", "November", "December"};

namespace
{
constexpr std::array<const char *, 7> weekdayNames = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                                      "Thursday", "Friday", "Saturday"};
constexpr int64_t lastDay = 3652058; // 9999-12-31
constexpr std::array<int64_t, 8> secondSteps = {10000000, 1000000, 100000, 10000, 1000, 100, 10, 1};

int64_t FloorDivide(int64_t a, int64_t b)
{
    return a / b - (a % b != 0 && (a < 0) != (b < 0));
}

int WeekdayFromSunday(int64_t day) // 0 to 6
{
    return static_cast<int>((day + 1) % 7);
}

// Units of a datetime to 100 nanoseconds by way of milliseconds, as it is shown: .003, .007, .010
int64_t TicksOfUnits(int64_t units)
{
    return units / 300 * ticksPerSecond + (units % 300 * 10 + 1) / 3 * 10000;
}

int64_t UnitsOfTicks(int64_t ticks)
{
    return (ticks * 3 + 50000) / 100000;
}

// ---- Reading texts ----

struct Token {
    enum Kind { Number, Word, Mark, End } kind = End;
    std::string_view text;
    int64_t value = 0;
    bool afterBlank = false;
};

class Tokens
{
public:
    explicit Tokens(std::string_view text) : rest(text) { Advance(); }
    const Token &Current() const { return current; }
    std::string_view Rest() const { return rest; }
    void Advance()
    {
        const size_t before = rest.size();
        while (!rest.empty() && (rest.front() == ' ' || (rest.front() >= 9 && rest.front() <= 13)))
            rest.remove_prefix(1);
        current = {};
        current.afterBlank = rest.size() != before;
        if (rest.empty())
            return;
        const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
        const auto isLetter = [](char c) { return (c | 32) >= 'a' && (c | 32) <= 'z'; };
        size_t length = 1;
        if (isDigit(rest.front())) {
            current.kind = Token::Number;
            while (length < rest.size() && isDigit(rest[length]))
                length++;
            for (const char c : rest.substr(0, std::min<size_t>(length, 18)))
                current.value = current.value * 10 + (c - '0');
        } else if (isLetter(rest.front())) {
            current.kind = Token::Word;
            while (length < rest.size() && isLetter(rest[length]))
                length++;
        } else {
            current.kind = Token::Mark;
        }
        current.text = rest.substr(0, length);
        rest.remove_prefix(length);
    }
    bool IsMark(char mark) const { return current.kind == Token::Mark && current.text[0] == mark; }

private:
    std::string_view rest;
    Token current;
};

int MonthNamed(std::string_view word)
{
    const std::string name = Lower(word);
    for (int month = 0; month < 12; month++) {
        const std::string full = Lower(monthNames[month]);
        if (name == full || name == full.substr(0, 3) || (month == 8 && name == "sept"))
            return month + 1;
    }
    return 0;
}

class MomentParser
{
public:
    MomentParser(std::string_view text, const Type &type, std::array<char, 3> order, bool yearFirstIsIso)
        : tokens(text), type(type), order(order), yearFirstIsIso(yearFirstIsIso)
    {
    }

    ParsedMoment Parse()
    {
        if (!ReadAll())
            return {{}, DateProblem::Syntax};
        if (isOutOfRange)
            return {{}, DateProblem::Range};
        ParsedMoment parsed;
        if (hasDate) {
            if (year < 1 || year > 9999 || month < 1 || month > 12 || day < 1 || day > DaysInMonth(year, month))
                return {{}, DateProblem::Range};
            parsed.moment.day = DaysOf({year, month, day});
        }
        parsed.moment.ticks = ticks;
        parsed.moment.offset = offset;
        return parsed;
    }

private:
    struct Part {
        int value;
        size_t digits;
    };

    bool ReadAll()
    {
        while (tokens.Current().kind != Token::End) {
            const auto kind = tokens.Current().kind;
            if (!(kind == Token::Number ? ReadNumber() : kind == Token::Word ? ReadWord() : ReadMark()))
                return false;
        }
        if (hasMark && !monthWord)
            return false;
        if (parts.empty() && !monthWord)
            return hasTime;
        hasDate = true;
        return monthWord ? WithMonthName() : OnlyNumbers();
    }

    bool ReadNumber()
    {
        if (StartsTime()) {
            if (hasTime || !ReadTime())
                return false;
            hasTime = true;
            return true;
        }
        const Token token = tokens.Current();
        if (token.text.size() > 8 || parts.size() == 3 || (hasTime && type.id == TypeId::Time))
            return false;
        // Numbers of a date stand between marks or around the name of a month.
        if (!parts.empty() && !hasMark && !monthWord)
            return false;
        parts.push_back({static_cast<int>(token.value), token.text.size()});
        hasMark = false;
        tokens.Advance();
        return true;
    }

    // "March", the T before a time, the Z behind it
    bool ReadWord()
    {
        const Token token = tokens.Current();
        const std::string word = Lower(token.text);
        tokens.Advance();
        if (word == "t" && parts.size() == 3 && !hasTime && !token.afterBlank)
            return StartsTime();
        if (word == "z" && hasTime)
            return true;
        const int found = MonthNamed(word);
        if (!found || monthWord)
            return false;
        monthWord = found;
        partsBeforeMonth = parts.size();
        hasMark = false;
        return true;
    }

    bool ReadMark()
    {
        const char mark = tokens.Current().text[0];
        if (hasTime && (mark == '+' || mark == '-') && ReadOffset())
            return true;
        if (hasMark || (parts.empty() && !monthWord) || (mark != '/' && mark != '-' && mark != '.' && mark != ','))
            return false;
        hasMark = true;
        tokens.Advance();
        return true;
    }

    // "8:30", "5pm", "5 PM"
    bool StartsTime() const
    {
        if (tokens.Current().kind != Token::Number)
            return false;
        const std::string_view rest = WithoutLeadingBlanks(tokens.Rest());
        if (rest.empty())
            return false;
        if (rest[0] == ':')
            return true;
        const std::string word = Lower(rest.substr(0, 2));
        const bool ends = rest.size() == 2 || (rest.size() > 2 && (rest[2] | 32) < 'a');
        return (word == "am" || word == "pm") && (ends || rest[2] == ' ');
    }

    bool ReadTime()
    {
        int64_t hour = tokens.Current().value, minute = 0, second = 0, fraction = 0;
        if (tokens.Current().text.size() > 2)
            return false;
        tokens.Advance();
        const auto two = [&](int64_t &into) {
            tokens.Advance();
            if (tokens.Current().kind != Token::Number || tokens.Current().text.size() > 2)
                return false;
            into = tokens.Current().value;
            tokens.Advance();
            return true;
        };
        if (tokens.IsMark(':')) {
            if (!two(minute))
                return false;
            if (tokens.IsMark(':')) {
                if (!two(second))
                    return false;
                if (tokens.IsMark('.') || tokens.IsMark(':')) {
                    const bool isFraction = tokens.IsMark('.');
                    tokens.Advance();
                    const Token &digits = tokens.Current();
                    const size_t most = type.id >= TypeId::DateTime2 || type.id == TypeId::Time ? 7 : 3;
                    if (digits.kind != Token::Number || digits.text.size() > most)
                        return false;
                    // Behind a colon stand thousandths, behind a point places.
                    fraction = digits.value * secondSteps[isFraction ? digits.text.size() : 3];
                    tokens.Advance();
                }
            }
        }
        if (tokens.Current().kind == Token::Word) {
            const std::string half = Lower(tokens.Current().text);
            if (half == "am" || half == "pm") {
                if (half == "am" && hour > 12)
                    return false;
                if (half == "pm" && hour < 12)
                    hour += 12;
                else if (half == "am" && hour == 12)
                    hour = 0;
                tokens.Advance();
            }
        }
        if (hour > 23 || minute > 59 || second > 59)
            isOutOfRange = true;
        ticks = ((hour * 60 + minute) * 60 + second) * ticksPerSecond + fraction;
        return true;
    }

    bool ReadOffset()
    {
        if (type.id != TypeId::DateTimeOffset && type.id != TypeId::DateTime2 && type.id != TypeId::Date &&
            type.id != TypeId::Time)
            return false;
        const int sign = tokens.IsMark('-') ? -1 : 1;
        tokens.Advance();
        const int64_t hours = tokens.Current().value;
        tokens.Advance();
        if (!tokens.IsMark(':'))
            return false;
        tokens.Advance();
        const int64_t minutes = tokens.Current().value;
        tokens.Advance();
        offset = sign * static_cast<int>(hours * 60 + minutes);
        isOutOfRange = isOutOfRange || hours * 60 + minutes > 14 * 60;
        return true;
    }

    static int FullYear(const Part &part)
    {
        if (part.digits > 2)
            return part.value;
        return part.value < 50 ? 2000 + part.value : 1900 + part.value;
    }

    bool WithMonthName()
    {
        month = monthWord;
        day = 1;
        if (parts.size() > 2 || parts.empty())
            return false;
        if (std::ranges::any_of(parts, [](const Part &part) { return part.digits == 3 || part.digits > 4; }))
            return false;
        if (parts.size() == 1) {
            year = FullYear(parts[0]);
            return parts[0].digits == 4;
        }
        const bool yearIsFirst =
            parts[0].digits == 4 || (parts[1].digits < 4 && order[0] == 'y' && partsBeforeMonth > 0);
        if (parts[0].digits == 4 && parts[1].digits == 4)
            return false;
        year = FullYear(parts[yearIsFirst ? 0 : 1]);
        day = parts[yearIsFirst ? 1 : 0].value;
        return true;
    }

    bool OnlyNumbers()
    {
        if (parts.size() == 1) {
            const int value = parts[0].value;
            switch (parts[0].digits) {
            case 8:
                year = value / 10000;
                break;
            case 6:
                year = FullYear({value / 10000, 2});
                break;
            case 4:
                year = value, month = day = 1;
                return true;
            default:
                return false;
            }
            month = value / 100 % 100;
            day = value % 100;
            return true;
        }
        if (parts.size() != 3)
            return false;
        const auto isFour = [](const Part &part) { return part.digits == 4; };
        if (std::ranges::count_if(parts, isFour) > 1 ||
            std::ranges::any_of(parts, [](const Part &part) { return part.digits == 3 || part.digits > 4; }))
            return false;
        const auto four = std::ranges::find_if(parts, isFour);
        std::array<char, 3> meaning = order;
        if (four != parts.end()) {
            // The long number is the year; day and month keep their order.
            const bool isIso = four == parts.begin() && yearFirstIsIso;
            const bool monthFirst = isIso || std::ranges::find(order, 'm') < std::ranges::find(order, 'd');
            size_t next = 0;
            const char others[2] = {monthFirst ? 'm' : 'd', monthFirst ? 'd' : 'm'};
            for (size_t i = 0; i < 3; i++)
                meaning[i] = parts.begin() + static_cast<ptrdiff_t>(i) == four ? 'y' : others[next++];
        }
        for (size_t i = 0; i < 3; i++) {
            if (meaning[i] == 'y')
                year = FullYear(parts[i]);
            else
                (meaning[i] == 'm' ? month : day) = parts[i].value;
        }
        return true;
    }

    Tokens tokens;
    const Type &type;
    std::array<char, 3> order;
    bool yearFirstIsIso;
    // While it is read: the numbers of the date, the month where it is a word, and whether a mark was last.
    std::vector<Part> parts;
    int monthWord = 0;
    size_t partsBeforeMonth = 0;
    bool hasTime = false, hasMark = false;
    // What it says.
    bool hasDate = false, isOutOfRange = false;
    int year = 1900, month = 1, day = 1, offset = 0;
    int64_t ticks = 0;
};

std::array<char, 3> OrderOfStyle(int style, const std::array<char, 3> &otherwise)
{
    switch (style % 100) {
    case 1:
    case 7:
    case 10:
    case 22:
    case 0:
    case 9:
        return {'m', 'd', 'y'};
    case 3:
    case 4:
    case 5:
    case 6:
    case 13:
    case 30:
    case 31:
        return {'d', 'm', 'y'};
    case 2:
    case 11:
    case 12:
    case 20:
    case 21:
    case 23:
    case 25:
    case 26:
    case 27:
        return {'y', 'm', 'd'};
    default:
        return otherwise;
    }
}

bool IsIso8601(std::string_view text)
{
    return text.size() >= 16 && text[4] == '-' && text[7] == '-' && (text[10] == 'T' || text[10] == 't') &&
           text[13] == ':';
}

// ---- Writing texts ----

// How CONVERT writes a date by style. In the patterns: Y y year with and without its century, m d month and day, D day
// without a zero, N the month's name, H h hour of 24 and of 12, i s minutes and seconds, f : a fraction behind a colon
// (a point for the newer types), F behind a point, Z one that is left out when it is zero, p AM or PM, o offset.
struct DateStyle {
    int number;
    std::string_view date, time;
};

constexpr std::array dateStyles = {
    DateStyle{0, "N D Y", "h:ipo"},     DateStyle{1, "m/d/y", ""},          DateStyle{2, "y.m.d", ""},
    DateStyle{3, "d/m/y", ""},          DateStyle{4, "d.m.y", ""},          DateStyle{5, "d-m-y", ""},
    DateStyle{6, "d N y", ""},          DateStyle{7, "N d, y", ""},         DateStyle{8, "", "H:i:s"},
    DateStyle{9, "N D Y", "h:i:sfpo"},  DateStyle{10, "m-d-y", ""},         DateStyle{11, "y/m/d", ""},
    DateStyle{12, "ymd", ""},           DateStyle{13, "d N Y", "H:i:sfo"},  DateStyle{14, "", "H:i:sf"},
    DateStyle{20, "Y-m-d", "H:i:so"},   DateStyle{21, "Y-m-d", "H:i:sFo"},  DateStyle{22, "m/d/y", "h:i:s p"},
    DateStyle{23, "Y-m-d", ""},         DateStyle{24, "", "H:i:s"},         DateStyle{25, "Y-m-d", "H:i:sFo"},
    DateStyle{126, "Y-m-d", "H:i:sZO"}, DateStyle{127, "Y-m-d", "H:i:sZO"},
};

std::string OffsetText(int offset)
{
    char text[12];
    std::snprintf(text, sizeof text, "%c%02d:%02d", offset < 0 ? '-' : '+', std::abs(offset) / 60 % 100,
                  std::abs(offset) % 60);
    return text;
}

class DateWriter
{
public:
    explicit DateWriter(const Value &value)
        : type(value.GetType()), moment(MomentOf(value)), date(DateOfDays(moment.day))
    {
        const auto seconds = static_cast<int>(moment.ticks / ticksPerSecond);
        hour = seconds / 3600;
        minute = seconds / 60 % 60;
        second = seconds % 60;
        isOld = type.id == TypeId::DateTime || type.id == TypeId::SmallDateTime;
    }

    void Write(std::string_view pattern, bool withCentury)
    {
        for (const char c : pattern)
            Write(c, withCentury);
    }
    std::string text;

private:
    void Write(char c, bool withCentury)
    {
        const int hour12 = hour % 12 ? hour % 12 : 12;
        switch (c) {
        case 'Y':
            Digits(date.year, 4);
            break;
        case 'y':
            withCentury ? Digits(date.year, 4) : Digits(date.year % 100, 2);
            break;
        case 'm':
            Digits(date.month, 2);
            break;
        case 'd':
            Digits(date.day, 2);
            break;
        case 'D':
            Digits(date.day, 2, ' ');
            break;
        case 'N':
            text.append(monthNames[date.month - 1], 3);
            break;
        case 'H':
            Digits(hour, 2);
            break;
        case 'h':
            Digits(hour12, 2, ' ');
            break;
        case 'i':
            Digits(minute, 2);
            break;
        case 's':
            Digits(second, 2);
            break;
        case 'f':
            Fraction(isOld ? ':' : '.');
            break;
        case 'F':
            Fraction('.');
            break;
        case 'Z':
            if (!isOld || moment.ticks % ticksPerSecond)
                Fraction('.');
            break;
        case 'p':
            text += hour < 12 ? "AM" : "PM";
            break;
        case 'o':
        case 'O':
            if (type.id == TypeId::DateTimeOffset)
                text += (c == 'o' ? " " : "") + OffsetText(moment.offset);
            break;
        default:
            text += c;
        }
    }

    void Digits(int64_t number, int count, char filling = '0')
    {
        const size_t start = text.size();
        text.append(static_cast<size_t>(count), filling);
        for (size_t at = text.size(); at > start && (number > 0 || at == text.size()); number /= 10)
            text[--at] = static_cast<char>('0' + number % 10);
    }

    void Fraction(char point)
    {
        const int places = isOld ? 3 : type.scale;
        if (places == 0)
            return;
        text += point;
        Digits(moment.ticks % ticksPerSecond / secondSteps[static_cast<size_t>(places)], places);
    }

    Type type;
    Moment moment;
    CivilDate date;
    int hour, minute, second;
    bool isOld;
};
} // namespace

void Settings::TakeTime()
{
    timespec time{};
    clock_gettime(CLOCK_REALTIME, &time);
    tm local{};
    localtime_r(&time.tv_sec, &local);
    utcNow = day1970 * ticksPerDay + time.tv_sec * ticksPerSecond + time.tv_nsec / 100;
    now = utcNow + local.tm_gmtoff * ticksPerSecond;
}

// Days count from January 1st of the year 1; those of the library from 1970.
int64_t DaysOf(const CivilDate &date)
{
    const std::chrono::year_month_day first{std::chrono::year(date.year),
                                            std::chrono::month(static_cast<unsigned>(date.month)), std::chrono::day(1)};
    return std::chrono::sys_days(first).time_since_epoch().count() + day1970 + date.day - 1;
}

CivilDate DateOfDays(int64_t days)
{
    const std::chrono::year_month_day date{
        std::chrono::sys_days(std::chrono::days(static_cast<std::chrono::days::rep>(days - day1970)))};
    return {static_cast<int>(date.year()), static_cast<int>(static_cast<unsigned>(date.month())),
            static_cast<int>(static_cast<unsigned>(date.day()))};
}

int DaysInMonth(int year, int month)
{
    const std::chrono::year_month_day_last last{
        std::chrono::year(year), std::chrono::month_day_last(std::chrono::month(static_cast<unsigned>(month)))};
    return static_cast<int>(static_cast<unsigned>(last.day()));
}

Moment MomentOf(const Value &value)
{
    const int64_t number = value.Int64();
    switch (value.GetType().id) {
    case TypeId::Date:
        return {number, 0, 0};
    case TypeId::Time:
        return {day1900, number, 0};
    case TypeId::DateTime2:
        return {number / ticksPerDay, number % ticksPerDay, 0};
    case TypeId::DateTimeOffset: {
        // The number is UTC times 4096 plus the offset.
        const int offset = static_cast<int>(static_cast<int64_t>(value.Number() & 0xFFF)) - 2048;
        const int64_t local = static_cast<int64_t>(value.Number() >> 12) + offset * 60 * ticksPerSecond;
        return {local / ticksPerDay, local % ticksPerDay, offset};
    }
    default: {
        const int64_t day = FloorDivide(number, unitsPerDay);
        return {day + day1900, TicksOfUnits(number - day * unitsPerDay), 0};
    }
    }
}

std::optional<Value> FromMoment(Moment moment, const Type &type)
{
    const auto roundTo = [&](int64_t step) {
        moment.ticks = (moment.ticks + step / 2) / step * step;
        if (moment.ticks == ticksPerDay && type.id != TypeId::Time) {
            moment.day++;
            moment.ticks = 0;
        }
    };
    const auto inYears = [&](int64_t first, int64_t last) { return moment.day >= first && moment.day <= last; };
    switch (type.id) {
    case TypeId::Date:
        return inYears(0, lastDay) ? std::optional(Value::Number(type, moment.day)) : std::nullopt;
    case TypeId::Time:
        roundTo(secondSteps[type.scale]);
        return Value::Number(type, moment.ticks % ticksPerDay);
    case TypeId::DateTime2:
    case TypeId::DateTimeOffset: {
        roundTo(secondSteps[type.scale]);
        const int64_t local = moment.day * ticksPerDay + moment.ticks;
        if (!inYears(0, lastDay))
            return {};
        if (type.id == TypeId::DateTime2)
            return Value::Number(type, local);
        const int64_t utc = local - moment.offset * 60 * ticksPerSecond;
        if (utc < 0 || utc >= (lastDay + 1) * ticksPerDay)
            return {};
        return Value::Number(type, Int128{utc} * 4096 + moment.offset + 2048);
    }
    default: {
        int64_t units = (moment.day - day1900) * unitsPerDay + UnitsOfTicks(moment.ticks);
        if (type.id == TypeId::SmallDateTime) {
            constexpr int64_t minute = 60 * 300;
            units = FloorDivide(units + minute / 2, minute) * minute;
            constexpr int64_t days = 65536; // to June 6, 2079
            return units >= 0 && units < days * unitsPerDay ? std::optional(Value::Number(type, units)) : std::nullopt;
        }
        const int64_t first = (DaysOf({1753, 1, 1}) - day1900) * unitsPerDay;
        const int64_t end = (lastDay + 1 - day1900) * unitsPerDay;
        return units >= first && units < end ? std::optional(Value::Number(type, units)) : std::nullopt;
    }
    }
}

ParsedMoment ParseMoment(std::string_view text, const Type &type, const Settings &settings, std::optional<int> style)
{
    while (!text.empty() && (text.back() == ' ' || text.back() == 0))
        text.remove_suffix(1);
    text = WithoutLeadingBlanks(text);
    if (text.empty())
        return {};
    const bool isNewType = type.id == TypeId::Date || type.id >= TypeId::DateTime2;
    const auto order = style ? OrderOfStyle(*style, settings.dateOrder) : settings.dateOrder;
    return MomentParser(text, type, order, IsIso8601(text) || (isNewType && !style)).Parse();
}

bool IsDateStyle(int style)
{
    const int plain = style >= 100 && style < 120 ? style - 100 : style;
    return std::ranges::find(dateStyles, plain, &DateStyle::number) != dateStyles.end() || style == 120 ||
           style == 121 || style == 130 || style == 131;
}

std::optional<std::string> FormatMoment(const Value &value, std::optional<int> given)
{
    const TypeId id = value.GetType().id;
    const bool isOld = id == TypeId::DateTime || id == TypeId::SmallDateTime;
    const int number = given.value_or(isOld ? 0 : 121);
    const auto find = [](int style) { return std::ranges::find(dateStyles, style, &DateStyle::number); };
    auto style = find(number);
    const bool withCentury = style == dateStyles.end() && number > 100; // 101 is 1 with the century
    if (withCentury)
        style = find(number - 100);
    if (number == 100)
        style = find(0);
    if (style == dateStyles.end())
        return {};
    const bool hasDate = id != TypeId::Time && !style->date.empty(),
               hasTime = id != TypeId::Date && !style->time.empty();
    if (!hasDate && !hasTime)
        return {};
    DateWriter writer(value);
    if (hasDate)
        writer.Write(style->date, withCentury);
    if (hasDate && hasTime)
        writer.text += number >= 126 ? 'T' : ' ';
    if (hasTime)
        writer.Write(style->time, withCentury);
    return std::move(writer.text);
}

std::optional<DatePart> DatePartNamed(std::string_view name)
{
    struct Row {
        DatePart part;
        std::array<std::string_view, 4> names;
    };
    static constexpr std::array rows = {
        Row{DatePart::Year, {"year", "yy", "yyyy"}},
        Row{DatePart::Quarter, {"quarter", "qq", "q"}},
        Row{DatePart::Month, {"month", "mm", "m"}},
        Row{DatePart::DayOfYear, {"dayofyear", "dy", "y"}},
        Row{DatePart::Day, {"day", "dd", "d"}},
        Row{DatePart::Week, {"week", "wk", "ww"}},
        Row{DatePart::Weekday, {"weekday", "dw", "w"}},
        Row{DatePart::Hour, {"hour", "hh"}},
        Row{DatePart::Minute, {"minute", "mi", "n"}},
        Row{DatePart::Second, {"second", "ss", "s"}},
        Row{DatePart::Millisecond, {"millisecond", "ms"}},
        Row{DatePart::Microsecond, {"microsecond", "mcs"}},
        Row{DatePart::Nanosecond, {"nanosecond", "ns"}},
        Row{DatePart::Offset, {"tzoffset", "tz"}},
        Row{DatePart::IsoWeek, {"iso_week", "isowk", "isoww"}},
    };
    const std::string lower = Lower(name);
    for (const Row &row : rows) {
        if (!lower.empty() && std::ranges::find(row.names, lower) != row.names.end())
            return row.part;
    }
    return {};
}

int64_t PartOf(DatePart part, const Value &value, int dateFirst)
{
    const Moment moment = MomentOf(value);
    const auto dayOfYear = [&] { return moment.day - DaysOf({DateOfDays(moment.day).year, 1, 1}) + 1; };
    const auto weekday = [&](int64_t day) { return (WeekdayFromSunday(day) + 7 - dateFirst % 7) % 7 + 1; };
    switch (part) {
    case DatePart::Year:
        return DateOfDays(moment.day).year;
    case DatePart::Quarter:
        return (DateOfDays(moment.day).month + 2) / 3;
    case DatePart::Month:
        return DateOfDays(moment.day).month;
    case DatePart::DayOfYear:
        return dayOfYear();
    case DatePart::Day:
        return DateOfDays(moment.day).day;
    case DatePart::Week: {
        const int64_t january1 = moment.day - dayOfYear() + 1;
        return (dayOfYear() - 1 + weekday(january1) - 1) / 7 + 1;
    }
    case DatePart::Weekday:
        return weekday(moment.day);
    case DatePart::Hour:
        return moment.ticks / ticksPerSecond / 3600;
    case DatePart::Minute:
        return moment.ticks / ticksPerSecond / 60 % 60;
    case DatePart::Second:
        return moment.ticks / ticksPerSecond % 60;
    case DatePart::Millisecond:
        return moment.ticks % ticksPerSecond / 10000;
    case DatePart::Microsecond:
        return moment.ticks % ticksPerSecond / 10;
    case DatePart::Nanosecond:
        return moment.ticks % ticksPerSecond * 100;
    case DatePart::Offset:
        return moment.offset;
    case DatePart::IsoWeek: {
        // The week belongs to the year of its Thursday.
        const int64_t thursday = moment.day - moment.day % 7 + 3;
        return (thursday - DaysOf({DateOfDays(thursday).year, 1, 1})) / 7 + 1;
    }
    }
    return 0;
}

std::string NameOfPart(DatePart part, const Value &value, int dateFirst)
{
    if (part == DatePart::Month)
        return monthNames[PartOf(part, value, dateFirst) - 1];
    if (part == DatePart::Weekday)
        return weekdayNames[static_cast<size_t>(WeekdayFromSunday(MomentOf(value).day))];
    if (part == DatePart::Offset)
        return OffsetText(MomentOf(value).offset);
    return std::to_string(PartOf(part, value, dateFirst));
}

Value AddToDate(DatePart part, int64_t number, const Value &date)
{
    const Type &type = date.GetType();
    const auto overflow = [&] {
        return Error(517, "Adding a value to a '" + std::string(type.Name()) + "' column caused an overflow.");
    };
    Moment moment = MomentOf(date);
    const int64_t mostDays = 4'000'000;
    const auto addMonths = [&](int64_t months) {
        const CivilDate old = DateOfDays(moment.day);
        const int64_t index = int64_t{old.year} * 12 + old.month - 1 + months;
        const auto year = static_cast<int>(index / 12), month = static_cast<int>(index % 12) + 1;
        if (index < 12 || year > 9999)
            throw overflow();
        moment.day = DaysOf({year, month, std::min(old.day, DaysInMonth(year, month))});
    };
    const auto addTicks = [&](int64_t step) { // all of a day's ticks at once: no rounding in between
        const Int128 ticks = Int128{moment.ticks} + Int128{number} * step;
        const Int128 days = ticks / ticksPerDay - (ticks % ticksPerDay < 0);
        if (days > mostDays || days < -mostDays)
            throw overflow();
        moment.ticks = static_cast<int64_t>(ticks - days * ticksPerDay);
        if (type.id != TypeId::Time)
            moment.day += static_cast<int64_t>(days);
    };
    const auto addDays = [&](int64_t days) {
        if (days > mostDays || days < -mostDays)
            throw overflow();
        moment.day += days;
    };
    if ((number > 200'000 || number < -200'000) && part <= DatePart::Month)
        throw overflow();
    switch (part) {
    case DatePart::Year:
        addMonths(number * 12);
        break;
    case DatePart::Quarter:
        addMonths(number * 3);
        break;
    case DatePart::Month:
        addMonths(number);
        break;
    case DatePart::Day:
    case DatePart::DayOfYear:
    case DatePart::Weekday:
        addDays(number);
        break;
    case DatePart::Week:
        addDays(std::clamp(number, -mostDays, mostDays) * 7);
        break;
    case DatePart::Hour:
        addTicks(3600 * ticksPerSecond);
        break;
    case DatePart::Minute:
        addTicks(60 * ticksPerSecond);
        break;
    case DatePart::Second:
        addTicks(ticksPerSecond);
        break;
    case DatePart::Millisecond:
        addTicks(10000);
        break;
    case DatePart::Microsecond:
        addTicks(10);
        break;
    case DatePart::Nanosecond:
        number /= 100;
        addTicks(1);
        break;
    default:
        throw Error(9810, "The datepart is not supported by date function dateadd for data type " +
                              std::string(type.Name()) + ".");
    }
    if (const auto sum = FromMoment(moment, type))
        return *sum;
    throw overflow();
}

int64_t DateDifference(DatePart part, const Value &from, const Value &to)
{
    const Moment a = MomentOf(from), b = MomentOf(to);
    const auto months = [](const Moment &moment) {
        const CivilDate date = DateOfDays(moment.day);
        return int64_t{date.year} * 12 + date.month - 1;
    };
    // Counted in whole steps of the unit since the beginning of time.
    const auto steps = [&](int64_t step) {
        const int64_t perDay = ticksPerDay / step;
        return (b.day - a.day) * perDay + b.ticks / step - a.ticks / step;
    };
    switch (part) {
    case DatePart::Year:
        return DateOfDays(b.day).year - DateOfDays(a.day).year;
    case DatePart::Quarter:
        return months(b) / 3 - months(a) / 3;
    case DatePart::Month:
        return months(b) - months(a);
    case DatePart::Day:
    case DatePart::DayOfYear:
    case DatePart::Weekday:
        return b.day - a.day;
    case DatePart::Week:
        return (b.day + 1) / 7 - (a.day + 1) / 7; // weeks begin on Sunday, whatever DATEFIRST is
    case DatePart::Hour:
        return steps(3600 * ticksPerSecond);
    case DatePart::Minute:
        return steps(60 * ticksPerSecond);
    case DatePart::Second:
        return steps(ticksPerSecond);
    case DatePart::Millisecond:
        return steps(10000);
    case DatePart::Microsecond:
        return steps(10);
    case DatePart::Nanosecond:
        return steps(1) * 100;
    default:
        throw Error(9806, "The datepart is not supported by date function datediff.");
    }
}

} // namespace korvelsql
