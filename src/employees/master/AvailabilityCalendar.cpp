#include "employees/master/AvailabilityCalendar.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Formats.h"

#include <algorithm>
#include <array>

namespace
{
constexpr std::array Types{"eaUnavailable", "eaAvailable", "eaAssigned", "eaCommitted"};

void SortByTime(std::vector<TAvailabilityCalendar::Period> &periods)
{
    std::ranges::stable_sort(periods, {}, &TAvailabilityCalendar::Period::Start);
}
} // namespace

void TAvailabilityCalendar::Load(const QString &employeeId)
{
    FPeriods.clear();
    if (!employeeId.isEmpty())
        for (const TNamedRow &row : db1->Rows(Sql("EXECUTE EM_SELECT_MICRO_AVAIL ?", employeeId))) {
            const auto type = std::ranges::find(Types, row.Text("PlannerItemType"));
            const auto start = ReadDateTime(row.Text("starttime")), last = ReadDateTime(row.Text("endtime"));
            if (start && last && type != Types.end()) // stored periods end a minute early
                FPeriods.push_back({TEnumEmployeeAvailability(type - Types.begin()), *start, last->AddMinutes(1),
                                    row.Text("notesDay")});
        }
    SortByTime(FPeriods);
    ClearChange();
}

void TAvailabilityCalendar::Add(const DateTime &start, const DateTime &end)
{
    FPeriods.push_back({eaAvailable, start, end, "Available"});
    SortByTime(FPeriods);
}

void TAvailabilityCalendar::Remove(const std::function<bool(const Period &)> &which)
{
    std::erase_if(FPeriods, [&](const Period &period) { return period.Type != eaAssigned && which(period); });
}

// What is gone first: another period may lie over it, and is stored anew.
void TAvailabilityCalendar::Save(const QString &employeeId)
{
    const auto send = [&](const Period &period, const char *mode) {
        db1->ExecuteCommand(
            Sql("EXECUTE EM_UPDATE_MICRO_AVAIL ?, ?, 0, ?, ?", period.Start, period.End, employeeId, mode));
    };
    std::vector<Period> gone;
    for (const Period &period : FStored)
        if (std::ranges::find(FPeriods, period) == FPeriods.end())
            gone.push_back(period);
    for (const Period &period : gone)
        send(period, "D");
    const auto mustBeStored = [&](const Period &period) {
        return std::ranges::find(FStored, period) == FStored.end() || std::ranges::any_of(gone, [&](const Period &old) {
                   return old.Start < period.End && period.Start < old.End;
               });
    };
    for (const Period &period : FPeriods)
        if (period.Type == eaAvailable && mustBeStored(period))
            send(period, "I");
    if (!gone.empty())
        db1->ExecuteCommand(
            Sql("EXECUTE EM_CALENDAR_GONE ?, ?, ?", employeeId, gone.front().Start.Date(), gone.back().End));
}
