#pragma once

#include "localserver/values/Settings.h"
#include "localserver/values/Type.h"
#include "localserver/values/Value.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace korvelsql
{
constexpr int64_t ticksPerSecond = 10'000'000; // 100 nanoseconds
constexpr int64_t ticksPerDay = 86400 * ticksPerSecond;
constexpr int64_t unitsPerDay = 86400 * 300; // datetime
constexpr int64_t day1900 = 693595;          // 1900-01-01 counted from 0001-01-01
constexpr int64_t day1970 = 719162;

struct CivilDate {
    int year, month, day;
};
int64_t DaysOf(const CivilDate &date); // since 0001-01-01
CivilDate DateOfDays(int64_t days);
int DaysInMonth(int year, int month);

// A date and time of any of SQL Server's types, taken apart.
struct Moment {
    int64_t day = day1900;
    int64_t ticks = 0; // within the day
    int offset = 0;    // minutes east of UTC; day and ticks are local time
};

Moment MomentOf(const Value &value);
// Rounded to what the type holds. Nothing when the type doesn't reach so far.
std::optional<Value> FromMoment(Moment moment, const Type &type);

enum class DateProblem { Syntax, Range };
struct ParsedMoment {
    Moment moment;
    std::optional<DateProblem> problem;
};
// All forms of literals. style: of CONVERT, which fixes the order of day, month and year.
ParsedMoment ParseMoment(std::string_view text, const Type &type, const Settings &settings,
                         std::optional<int> style = {});

// As CONVERT writes it; nothing for an unknown style.
bool IsDateStyle(int style); // of CONVERT
std::optional<std::string> FormatMoment(const Value &value, std::optional<int> style);

enum class DatePart {
    Year,
    Quarter,
    Month,
    DayOfYear,
    Day,
    Week,
    Weekday,
    Hour,
    Minute,
    Second,
    Millisecond,
    Microsecond,
    Nanosecond,
    Offset,
    IsoWeek,
};
std::optional<DatePart> DatePartNamed(std::string_view name);

int64_t PartOf(DatePart part, const Value &value, int dateFirst);
std::string NameOfPart(DatePart part, const Value &value, int dateFirst);
Value AddToDate(DatePart part, int64_t number, const Value &date);         // throws 517
int64_t DateDifference(DatePart part, const Value &from, const Value &to); // borders crossed

extern const char *const monthNames[12];

} // namespace korvelsql
