#pragma once

#include "foundation/values/DateTime.h"

#include <QString>

class TJexDatabase;

// The hours in which an employee can work, stored day by day in quarter hours: a text with a character for each, from
// midnight on.
inline constexpr QChar TimeSlotAvailable = u'A', TimeSlotUnAvailable = u'-';
inline constexpr int ONE_DAY_BITMASK_LENGTH = 96;
using TOneDayAvailabilityBitmask = QString;

// While a day is edited, the days before and after it belong to it: three masks in one. Slots count from 1, the day
// itself begins with slot 97. An end belongs to the slot before it.
int TimeToIndex(bool isEnd, QDate origin, const DateTime &time);
DateTime IndexToTime(int index, QDate origin); // when a slot begins

// Hours from a start to an end. An end before the start lies on the next day; from midnight to midnight is a whole day.
class TTimePeriod
{
public:
    TTimePeriod(const DateTime &start, const DateTime &end, QDate origin);

    TOneDayAvailabilityBitmask GetBitmaskSection(int section) const; // 1 the day before, 2 the day, 3 the day after
    QString TimeRange() const;                                       // "8:00 am - 5:00 pm"

    DateTime FStartTime, FEndTime;
    int FStartIndex, FEndIndex; // the first and the last slot; none when the end comes first
    QString FBitmaskAsString;   // of three days
};

int SetDuration(const TOneDayAvailabilityBitmask &mask); // the minutes that it has free

// What an employee has free on a day. A day without a row has nothing.
TOneDayAvailabilityBitmask GetBitmask(TJexDatabase &database, const QString &employeeId, QDate day);
// Replaces it. Hours that assignments take stay given and taken.
void PutBitmask(TJexDatabase &database, const QString &employeeId, const TOneDayAvailabilityBitmask &mask, QDate day);
// Adds the hours of a period to what is free, or commits them: takes them away until the employee gets them back.
void SetMicroAvailabilityBitmask(TJexDatabase &database, const QString &employeeId, bool committing,
                                 const DateTime &start, const DateTime &end);
