#include "orders/schedules/TimeSlots.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Formats.h"

#include <algorithm>

namespace
{
constexpr int SlotMinutes = 15;

// A day as it is stored.
struct DayMasks {
    TOneDayAvailabilityBitmask Given, Free; // as the employee gave it, and less what assignments take
    bool Stored = false;
};

DayMasks ReadMasks(TJexDatabase &database, const QString &employeeId, QDate day)
{
    const auto rows = database.GetRows(
        Sql("SELECT Bitmask, CurrentBitmask FROM EMPLOYEE_MICRO_AVAILABILITY WHERE EMPLOYEE_ID = ? AND Start_Date = ?",
            employeeId, day));
    const QStringList row = rows.value(0);
    const auto mask = [&](int column) {
        return row.value(column).leftJustified(ONE_DAY_BITMASK_LENGTH, TimeSlotUnAvailable, true);
    };
    return {mask(0), mask(1), !rows.isEmpty()};
}

// A day on which nothing is given has no row.
void WriteMasks(TJexDatabase &database, const QString &employeeId, QDate day, const DayMasks &masks)
{
    if (!masks.Given.contains(TimeSlotAvailable))
        database.ExecuteCommand(
            Sql("DELETE EMPLOYEE_MICRO_AVAILABILITY WHERE EMPLOYEE_ID = ? AND Start_Date = ?", employeeId, day));
    else if (masks.Stored)
        database.ExecuteCommand(Sql("UPDATE EMPLOYEE_MICRO_AVAILABILITY "
                                    "SET Bitmask = ?, CurrentBitmask = ?, available_minutes = ? "
                                    "WHERE EMPLOYEE_ID = ? AND Start_Date = ?",
                                    masks.Given, masks.Free, SetDuration(masks.Free), employeeId, day));
    else
        database.ExecuteCommand(Sql("INSERT INTO EMPLOYEE_MICRO_AVAILABILITY (EMPLOYEE_ID, Start_Date, Bitmask, "
                                    "CurrentBitmask, available_minutes) VALUES (?, ?, ?, ?, ?)",
                                    employeeId, day, masks.Given, masks.Free, SetDuration(masks.Free)));
}
} // namespace

int TimeToIndex(bool isEnd, QDate origin, const DateTime &time)
{
    const DateTime nearest = time.AddSeconds(30).AddMinutes(isEnd ? -1 : 0);
    const int slot = int(DateTime(nearest.Date()).MinutesTo(nearest)) / SlotMinutes + 1;
    return slot + ONE_DAY_BITMASK_LENGTH * int(std::clamp<qint64>(origin.daysTo(nearest.Date()) + 1, 0, 2));
}

DateTime IndexToTime(int index, QDate origin)
{
    return DateTime(origin.addDays(-1)).AddMinutes((index - 1) * SlotMinutes);
}

TTimePeriod::TTimePeriod(const DateTime &start, const DateTime &end, QDate origin) : FStartTime(start), FEndTime(end)
{
    if (end < start || (end == start && start.Time() == QTime(0, 0)))
        FEndTime = end.AddDays(1);
    FStartIndex = TimeToIndex(false, origin, FStartTime);
    FEndIndex = TimeToIndex(true, origin, FEndTime);
    FBitmaskAsString = QString(3 * ONE_DAY_BITMASK_LENGTH, TimeSlotUnAvailable);
    for (int slot = FStartIndex; slot <= FEndIndex; ++slot)
        FBitmaskAsString[slot - 1] = TimeSlotAvailable;
}

TOneDayAvailabilityBitmask TTimePeriod::GetBitmaskSection(int section) const
{
    return FBitmaskAsString.mid((section - 1) * ONE_DAY_BITMASK_LENGTH, ONE_DAY_BITMASK_LENGTH);
}

QString TTimePeriod::TimeRange() const
{
    return FormatDateTime("h:nn am/pm", FStartTime) + " - " + FormatDateTime("h:nn am/pm", FEndTime);
}

int SetDuration(const TOneDayAvailabilityBitmask &mask)
{
    return SlotMinutes * int(mask.left(ONE_DAY_BITMASK_LENGTH).count(TimeSlotAvailable));
}

TOneDayAvailabilityBitmask GetBitmask(TJexDatabase &database, const QString &employeeId, QDate day)
{
    return ReadMasks(database, employeeId, day).Free;
}

void PutBitmask(TJexDatabase &database, const QString &employeeId, const TOneDayAvailabilityBitmask &mask, QDate day)
{
    Transaction transaction(database);
    DayMasks masks = ReadMasks(database, employeeId, day);
    for (int slot = 0; slot < ONE_DAY_BITMASK_LENGTH; ++slot) {
        const bool isTaken = masks.Given[slot] == TimeSlotAvailable && masks.Free[slot] != TimeSlotAvailable;
        const bool isGiven = slot < mask.size() && mask[slot] != TimeSlotUnAvailable;
        masks.Given[slot] = isGiven || isTaken ? TimeSlotAvailable : TimeSlotUnAvailable;
        masks.Free[slot] = isGiven && !isTaken ? TimeSlotAvailable : TimeSlotUnAvailable;
    }
    WriteMasks(database, employeeId, day, masks);
    transaction.Commit();
}

void SetMicroAvailabilityBitmask(TJexDatabase &database, const QString &employeeId, bool committing,
                                 const DateTime &start, const DateTime &end)
{
    const TTimePeriod period(start, end, start.Date());
    Transaction transaction(database);
    for (const int later : {0, 1}) {
        const TOneDayAvailabilityBitmask hours = period.GetBitmaskSection(2 + later);
        if (!hours.contains(TimeSlotAvailable))
            continue;
        const QDate day = start.Date().addDays(later);
        DayMasks masks = ReadMasks(database, employeeId, day);
        for (int slot = 0; slot < ONE_DAY_BITMASK_LENGTH; ++slot) {
            if (hours[slot] != TimeSlotAvailable)
                continue;
            masks.Free[slot] = committing ? TimeSlotUnAvailable : TimeSlotAvailable;
            if (!committing)
                masks.Given[slot] = TimeSlotAvailable;
        }
        WriteMasks(database, employeeId, day, masks);
    }
    transaction.Commit();
}
