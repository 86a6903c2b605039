#pragma once

#include "foundation/values/DateTime.h"
#include "orders/orders.h"

#include <set>

// A day of an order's advanced schedule: so many people for some hours.
struct TShift {
    DateTime Start;
    int Minutes = 0;
    int Needed = 0, Filled = 0;
    int People = 0; // also those in processing, who fill no place
    DateTime End() const { return Start.AddMinutes(Minutes); }
};

// What is to become of some days.
struct TShiftPlan : TRecurringHours {
    int People = 1;       // 0 clears the days
    bool HasRange = true; // false: by the week, for those that the user double-clicks
    int Minutes() const;  // an end before the start lies on the next day
    bool IsDefined() const { return People == 0 || Minutes() > 0; }
    QString Text() const;
};

class TOrderSchedule
{
public:
    // The order's own, or the one that its match is to assume in its place.
    enum TKind { Real, ForMatch };
    TOrderSchedule(const QString &orderId, TKind kind) : FOrderID(orderId), FKind(kind) {}

    void Load();
    const std::vector<TShift> &Shifts() const { return FShifts; } // by their day
    const TShift *On(QDate day) const;                            // none when nobody is needed

    // All days or none. Asks what is to become of people who are placed on them; false when the user cancels.
    bool Apply(const TShiftPlan &plan, const std::vector<QDate> &days);
    void Clear(QDate day); // asks when people are placed on it
    void ClearAll();

private:
    void Write(const TShiftPlan &plan, QDate day, bool peopleStay) const;
    void ExpectSamePeople(const std::vector<QDate> &days);
    QStringList BusyElsewhere(const TShiftPlan &plan, const std::set<QDate> &days) const;
    const QString FOrderID;
    const TKind FKind;
    std::vector<TShift> FShifts;
};
