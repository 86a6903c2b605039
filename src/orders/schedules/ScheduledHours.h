#pragma once

#include "foundation/values/Decimal.h"

#include <QDate>

class DateTime;
class TJexDateTime;
class TJexNumEdit;
class TJexxDate;

// The total hours of an order or an assignment follow its weeks: from its start to its estimated end.
class TScheduledHours
{
public:
    TScheduledHours(TJexDateTime &start, TJexxDate &end, TJexNumEdit &weekly, TJexNumEdit &total);
    void Remember();    // after a load: these are the weeks that the total belongs to
    void Recalculate(); // after one of the fields was left
    bool EndIsMeant();  // before a save: the user is asked about an end before the start

private:
    TJexDateTime &FStart;
    TJexxDate &FEnd;
    TJexNumEdit &FWeekly, &FTotal;
    struct Weeks {
        QDate Start, End;
        Decimal Hours;
        bool operator==(const Weeks &) const = default;
    };
    static int HoursOf(const Weeks &weeks);
    Weeks Now() const;
    Weeks FLast;
};

QDate DateOf(const TJexDateTime &field);                          // no date when it holds none
QString ShiftMoment(const DateTime &when, const char *none = ""); // "03/04/2027  8:00 AM", or that there is none
