#pragma once

#include <QDate>
#include <array>
#include <optional>
#include <vector>

// What other areas ask of the orders' screens.

// The days on which something recurs.
struct TRecurrence {
    enum TPattern { Once, Daily, Weekdays, Weekly, Monthly } Pattern = Once;
    int Every = 1;                   // so many days, weeks or months
    std::array<bool, 7> OnDays = {}; // of a week, Sunday first
    int DayOfMonth = 1;
    std::vector<QDate> Days(QDate first, QDate last) const; // at most a year of them
};

// Hours on the days of a recurrence.
struct TRecurringHours {
    QTime Start, End; // an end that isn't later lies on the next day
    QDate First, Last;
    TRecurrence Recurrence;
};

// Asks for the hours in which an employee can work: on that day, or recurring from it.
std::optional<TRecurringHours> ChooseAvailability(QDate day);
// The same for hours that there are already, on that day alone.
std::optional<TRecurringHours> EditAvailability(QDate day, QTime start, QTime end);
