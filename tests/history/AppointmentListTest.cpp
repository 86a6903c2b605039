// Appointments as the calendar and the reminders hold them.
#include "history/AppointmentList.h"
#include "foundation/database/SqlText.h"
#include "support/AgencyTest.h"

static TAppItem Appointment(QTime start, QTime length)
{
    return {.AppStDt = {QDate(2026, 5, 4), start}, .Duration = length};
}

TEST(TAppItem, EndsOnItsOwnDay)
{
    struct {
        QTime Start, Length, NewStart;
        int Minutes;
    } const cases[] = {{{9, 0}, {1, 30, 29}, {9, 0}, 90},
                       {{9, 0}, {1, 30, 30}, {9, 0}, 91},
                       {{22, 0}, {3, 0}, {22, 0}, 119},
                       {{23, 59, 40}, {0, 15}, {23, 55}, 4}};
    for (const auto &each : cases) {
        TAppItem item = Appointment(each.Start, each.Length);
        item.AdjustDuration();
        EXPECT_EQ(item.DurationInMinutes(), each.Minutes);
        EXPECT_EQ(item.AppStDt.Time(), each.NewStart);
    }
}

TEST(TAppList, HasAnEntryForEachDayAndFindsByKey)
{
    TAppList list;
    TAppItem late = Appointment({14, 0}, {0, 30}), early = Appointment({8, 0}, {0, 30});
    late.AgID = "00000012";
    early.AgID.clear();
    EXPECT_EQ(list.AddListAppointment(late), 1);
    EXPECT_EQ(list.AddListAppointment(early), 1);
    ASSERT_EQ(list.Count(), 3);
    EXPECT_EQ(list.TextAt(0), "2026/05/04");
    EXPECT_EQ(list.TextAt(1), "2026/05/04, 08:00=5/4/2026 8:00:00 AM#12:30:00 AM");
    EXPECT_EQ(list.GetAppItemAtIndex(0), nullptr);
    EXPECT_EQ(list.GetAppItemAtIndex(1)->AgID, "00000000");
    EXPECT_EQ(list.FindAppointment("00000012"), 2);
    EXPECT_EQ(list.FindAppointment("12"), -1);
    EXPECT_EQ(list.GetAppItemAtIndex(3), nullptr);
}

class AppointmentsOfMonthTest : public AgencyTest
{
};

TEST_F(AppointmentsOfMonthTest, ReadsOneUsersOrAll)
{
    db1->ExecuteCommand("UPDATE Planner "
                        "SET DatetimeActual = '05/04/2026 09:30', DurationMinutes = 45, IsManaged = 1, "
                        "DatetimeAlarm = '05/04/2026 09:15', Comment = 'Don''t call' WHERE PlannerKey = '00000002'");
    const QDate may(2026, 5, 17);
    const auto items = AppointmentsOfMonth(may, "RUTH");
    const auto found = std::ranges::find(items, "00000002", &TAppItem::AgID);
    ASSERT_NE(found, items.end());
    EXPECT_EQ(found->AppStDt, DateTime(QDate(2026, 5, 4), QTime(9, 30)));
    EXPECT_EQ(found->AppAlarm, DateTime(QDate(2026, 5, 4), QTime(9, 15)));
    EXPECT_EQ(found->DurationInMinutes(), 45);
    EXPECT_EQ(found->Comment, "Don't call");
    EXPECT_TRUE(found->IsManaged);
    EXPECT_TRUE(found->Text.startsWith("Employee: "));
    EXPECT_TRUE(
        std::ranges::none_of(AppointmentsOfMonth(may, "OWEN"), [](auto &item) { return item.AgID == u"00000002"; }));
    EXPECT_GE(AppointmentsOfMonth(may, "*").size(), items.size());
}
