// Availability of employees in quarter hours.
#include "orders/schedules/TimeSlots.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "support/AgencyTest.h"

namespace
{
const QDate Day(2031, 3, 12);

DateTime At(int hour, int minute = 0, int daysLater = 0)
{
    return {Day.addDays(daysLater), QTime(hour, minute)};
}

class TimeSlots : public AgencyTest
{
protected:
    static QString Stored(const char *column, int daysLater = 0)
    {
        return db1->ExecuteCommand(
            Sql("SELECT ? FROM EMPLOYEE_MICRO_AVAILABILITY WHERE EMPLOYEE_ID = '00000001' AND Start_Date = ?",
                SqlName(column), Day.addDays(daysLater)));
    }
    static void Set(bool committing, const DateTime &start, const DateTime &end)
    {
        SetMicroAvailabilityBitmask(*db1, "00000001", committing, start, end);
    }
};
} // namespace

TEST(TimePeriod, CoversItsSlots)
{
    const struct {
        DateTime Start, End;
        int First, Last;
    } cases[] = {
        {At(8), At(17), 129, 164}, {At(22), At(6), 185, 216}, // to the next morning
        {At(0), At(0), 97, 192},   {At(8), At(8), 129, 128},  // a whole day; nothing
        {At(17), At(0), 165, 192}, {At(17), At(0, 0, 1), 165, 192}, {At(23, 0, -1), At(1), 93, 100},
    };
    for (const auto &[start, end, first, last] : cases) {
        const TTimePeriod period(start, end, Day);
        EXPECT_EQ(period.FStartIndex, first) << period.TimeRange().toStdString();
        EXPECT_EQ(period.FEndIndex, last) << period.TimeRange().toStdString();
        EXPECT_EQ(period.FBitmaskAsString.count(TimeSlotAvailable), last - first + 1);
    }
    EXPECT_EQ(IndexToTime(97, Day), At(0));
    EXPECT_EQ(IndexToTime(193, Day), At(0, 0, 1));
}

TEST_F(TimeSlots, OfANightBelongToBothDays)
{
    Set(false, At(5, 0, 1), At(7, 0, 1)); // the second day has a row already
    Set(false, At(22), At(2));
    EXPECT_EQ(Stored("available_minutes"), "120");
    EXPECT_EQ(Stored("available_minutes", 1), "240");
    EXPECT_TRUE(Stored("Bitmask", 1).startsWith("AAAAAAAA-"));
}

TEST_F(TimeSlots, TakenByAssignmentsStayGiven)
{
    Set(true, At(9), At(10)); // the employee has given nothing
    EXPECT_EQ(Stored("Bitmask"), "");
    Set(false, At(8), At(12));
    Set(true, At(9), At(10));
    EXPECT_EQ(Stored("available_minutes"), "180");

    PutBitmask(*db1, "00000001", GetBitmask(*db1, "00000001", Day), Day); // saved as it was
    EXPECT_EQ(SetDuration(Stored("Bitmask")), 240);
    EXPECT_EQ(Stored("available_minutes"), "180");
    PutBitmask(*db1, "00000001", {}, Day);
    EXPECT_EQ(SetDuration(Stored("Bitmask")), 60);

    PutBitmask(*db1, "00000001", {}, Day.addDays(1)); // nothing at all is no row
    EXPECT_EQ(Stored("Bitmask", 1), "");
}
