#pragma once

#include "foundation/values/DateTime.h"
#include "foundation/values/Decimal.h"

// The one format in which dates, times and numbers are shown and read everywhere, whatever the system's locale says:
// 1/31/2009, 4:05:00 PM, 1234.5.

QString DateText(QDate date);               // "1/31/2009"; empty for no date
QString TimeText(QTime time);               // "4:05:00 PM"
QString DateTimeText(const DateTime &when); // "1/31/2009 4:05:00 PM"; at midnight the date alone

// Month/day/year, blanks between allowed. A year of two digits lies in the hundred years that began 49 years ago; a
// missing one is this year.
std::optional<QDate> ReadDate(const QString &text);
// Hour, minute and second, of which the last two may be missing; 24 hours or AM/PM.
std::optional<QTime> ReadTime(const QString &text);
// A date, or a date, a blank and a time.
std::optional<DateTime> ReadDateTime(const QString &text);

// Shows a moment by a mask: d dd ddd dddd (day), m mm mmm mmmm (month; minutes when right behind hours), yy yyyy, h hh,
// n nn (minutes), s ss, z zzz (milliseconds), am/pm a/p ampm (written as in the mask; they make the hours 1 to 12),
// c (as DateTimeText), "/" and ":" as they are, texts in single or double quotes. Letter case counts for am/pm alone.
QString FormatDateTime(const QString &mask, const DateTime &when);

// Shows a number by a mask: "0" a digit always, "#" a digit when there is one, "." the point, "," anywhere: thousands
// separators; other characters stand as they are, texts in quotes too. Sections behind ";" are for negative numbers
// and for zero: ",0.00;(,0.00)".
QString FormatNumber(const QString &mask, Decimal value);
