#include "orders/orders.h"

#include <algorithm>

std::vector<QDate> TRecurrence::Days(QDate first, QDate last) const
{
    constexpr int longest = 365;
    last = Pattern == Once ? first : std::min(last, first.addDays(longest));
    std::vector<QDate> days;
    if (!first.isValid() || !last.isValid())
        return days;
    int weeks = 0, months = 0; // begun since the first day
    for (QDate day = first; day <= last; day = day.addDays(1)) {
        if (day != first) {
            weeks += day.dayOfWeek() == Qt::Sunday;
            months += day.day() == 1;
        }
        const auto isDue = [&] {
            switch (Pattern) {
            case Daily:
                return first.daysTo(day) % Every == 0;
            case Weekdays:
                return day.dayOfWeek() <= Qt::Friday;
            case Weekly:
                return OnDays[std::size_t(day.dayOfWeek() % 7)] && weeks % Every == 0;
            case Monthly:
                return day.day() == DayOfMonth && months % Every == 0;
            default:
                return true;
            }
        };
        if (isDue())
            days.push_back(day);
    }
    return days;
}
