#pragma once

#include <QDate>
#include <QTime>
#include <compare>

// A date with a time of day, as calendars and the database have it: no time zone, no summer time. A default one is
// null.
class DateTime
{
public:
    DateTime() = default;
    DateTime(QDate date, QTime time = QTime(0, 0)) : FDate(date), FTime(date.isValid() ? time : QTime()) {}
    static DateTime Now();

    bool IsNull() const { return !FDate.isValid(); }
    QDate Date() const { return FDate; }
    QTime Time() const { return FTime; }

    DateTime AddDays(qint64 days) const { return {FDate.addDays(days), FTime}; }
    DateTime AddMinutes(qint64 minutes) const { return AddMilliseconds(minutes * 60'000); }
    DateTime AddSeconds(qint64 seconds) const { return AddMilliseconds(seconds * 1000); }
    DateTime AddMilliseconds(qint64 milliseconds) const;
    qint64 MillisecondsTo(const DateTime &later) const;
    qint64 MinutesTo(const DateTime &later) const { return MillisecondsTo(later) / 60'000; }

    friend bool operator==(const DateTime &, const DateTime &) = default;
    friend std::strong_ordering operator<=>(const DateTime &a, const DateTime &b); // null comes first

private:
    QDate FDate;
    QTime FTime;
};
