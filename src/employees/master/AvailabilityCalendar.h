#pragma once

#include "foundation/values/DateTime.h"

#include <functional>
#include <vector>

enum TEnumEmployeeAvailability { eaUnavailable, eaAvailable, eaAssigned, eaCommitted };

// The hours in which an employee can work, and those that assignments take. Changes are kept until they are saved.
class TAvailabilityCalendar
{
public:
    struct Period {
        TEnumEmployeeAvailability Type;
        DateTime Start, End; // it ends when the next one may begin
        QString Text;
        friend bool operator==(const Period &, const Period &) = default;
    };

    void Load(const QString &employeeId);                           // empty for a new employee
    const std::vector<Period> &Periods() const { return FPeriods; } // by their time
    void Add(const DateTime &start, const DateTime &end);           // available hours
    void Remove(const std::function<bool(const Period &)> &which);  // assignments stay
    bool Changed() const { return FPeriods != FStored; }
    void Save(const QString &employeeId); // within the record's transaction
    void ClearChange() { FStored = FPeriods; }

private:
    std::vector<Period> FPeriods, FStored;
};
