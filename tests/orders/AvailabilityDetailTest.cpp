// An employee's availability of one day.
#include "orders/schedules/AvailabilityDetail.h"
#include "controls/calendars/PlannerView.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "orders/schedules/RecurringSchedule.h"
#include "screens/register/ScreenRegister.h"
#include "support/AgencyTest.h"

namespace
{
const QDate Day(2031, 3, 12);

class AvailabilityDetail : public AgencyTest
{
protected:
    static void Give(int hour, int end, int daysLater = 0)
    {
        const QDate day = Day.addDays(daysLater);
        SetMicroAvailabilityBitmask(*db1, Employee, false, {day, QTime(hour, 0)}, {day, QTime(end, 0)});
    }
    static int Minutes(int daysLater = 0) { return SetDuration(GetBitmask(*db1, Employee, Day.addDays(daysLater))); }
    static QStringList Periods(const TfrmEmployeeAvailabilityDetail &form)
    {
        QStringList texts;
        for (int row = 0; row < form.lbxPeriods->count(); ++row)
            texts << form.lbxPeriods->item(row)->text();
        return texts;
    }
    static constexpr char Employee[] = "00000001";
};
} // namespace

TEST_F(AvailabilityDetail, HoursOfANightBelongToTheirEvening)
{
    Give(22, 2, -1);
    Give(0, 1); // within them
    Give(9, 12);
    Give(20, 3);
    Give(7, 9, 1);
    const auto form = MakeDialog<TfrmEmployeeAvailabilityDetail>(Employee, Day);
    form->Show();
    SavePicture(form.get(), "availability-detail");
    EXPECT_EQ(LayoutFaults(form.get()), "");
    EXPECT_EQ(Periods(*form),
              QStringList({"10:00 pm - 2:00 am (3/11/2031)", "9:00 am - 12:00 pm", "8:00 pm - 3:00 am"}));
    const auto click = [&](const char *command) { form->mnuMain->Click(form->mnuMain->MenuItemByCaption(command)); };
    EXPECT_EQ(form->lbxPeriods->currentRow(), 1);

    WhenModal([](TForm &dialog) {
        auto &hours = dynamic_cast<TfrmRecurringSchedule &>(dialog);
        EXPECT_EQ(hours.pdcbxStartTime->GetEditText(), "9:00 AM");
        hours.pdcbxEndTime->SetEditText("1:30 pm"); // typed
        Press(Qt::Key_F9);
    });
    click("Edit");
    EXPECT_EQ(Periods(*form).value(1), "9:00 am - 1:30 pm");
    form->lbxPeriods->setCurrentRow(2);
    click("Delete");
    form->lbxPeriods->setCurrentRow(0);
    click("Delete"); // the evening before is not for this screen
    EXPECT_EQ(form->lbxPeriods->count(), 2);
    Give(14, 16); // a colleague, meanwhile
    click("Save");
    EXPECT_EQ(Minutes(-1), 120);
    EXPECT_EQ(Minutes(), 120 + 270 + 120);
    EXPECT_EQ(Minutes(1), 120);
}

TEST_F(AvailabilityDetail, AnEmptyDayAsksForHoursAtOnce)
{
    const auto form = MakeDialog<TfrmEmployeeAvailabilityDetail>(Employee, Day);
    WhenModal([](TForm &dialog) {
        auto &hours = dynamic_cast<TfrmRecurringSchedule &>(dialog);
        hours.pdcbxStartTime->SetEditText("22:00");
        hours.pdcbxEndTime->SetEditText("noon");
        Press(Qt::Key_F9);
        EXPECT_EQ(hours.pdcbxEndTime->GetEditText(), "noon");
        hours.pdcbxEndTime->SetEditText("2:00 AM");
        Press(Qt::Key_F9);
    });
    form->Show();
    Serve();
    EXPECT_EQ(TakeMessages(), "The time value (noon) was not interpreted as valid");
    EXPECT_EQ(Periods(*form), QStringList("10:00 pm - 2:00 am"));
    Answer(mrCancel);
    form->Close();
    EXPECT_TRUE(form->Showing());
    form->bSaveClick();
    EXPECT_EQ(Minutes(), 120);
    EXPECT_EQ(Minutes(1), 120);
}

TEST_F(AvailabilityDetail, TheLastDayTakesItsDatesAlong)
{
    db1->ExecuteCommand(Sql("DELETE EMPLOYEE_MICRO_AVAILABILITY WHERE EMPLOYEE_ID = ?", Employee));
    Give(9, 12);
    const QString lastDay =
        Sql("UPDATE EmployeeAvailability SET Last_Date_Available = ? WHERE Employee_ID = ?", Day, Employee);
    db1->ExecuteCommand(lastDay);
    const auto form = MakeDialog<TfrmEmployeeAvailabilityDetail>(Employee, Day);
    form->Show();
    for (const char *command : {"Delete", "Save"})
        form->mnuMain->Click(form->mnuMain->MenuItemByCaption(command));
    EXPECT_EQ(Stored("EmployeeAvailability.Last_Date_Available", Employee), "");
    db1->ExecuteCommand(lastDay); // somebody enters it by hand
    form->bSaveClick();
    EXPECT_NE(Stored("EmployeeAvailability.Last_Date_Available", Employee), "");
    db1->ExecuteCommand(Sql("EXECUTE EM_UPDATE_MICRO_AVAIL '20261230 08:00', '20261230 12:00', 0, ?, 'I' "
                            "UPDATE EmployeeAvailability SET Last_Date_Available = '20261230' WHERE Employee_ID = ? "
                            "EXECUTE EM_CALENDAR_GONE ?, '20261230', '20261231'",
                            Employee, Employee, Employee)); // its hours were only corrected
    EXPECT_EQ(Stored("EmployeeAvailability.Last_Date_Available", Employee), "12/30/2026");
    db1->ExecuteCommand(Sql("EXECUTE EM_UPDATE_MICRO_AVAIL '20261230 08:00', '20261230 12:00', 0, ?, 'D' "
                            "EXECUTE EM_CALENDAR_GONE ?, '20261230', '20261231'",
                            Employee, Employee)); // or taken away afterwards
    EXPECT_EQ(Stored("EmployeeAvailability.Last_Date_Available", Employee), "12/30/2026");
}

TEST_F(AvailabilityDetail, IsOpenedFromTheEmployeesCalendar)
{
    const QString employee =
        db1->ExecuteCommand("SELECT Employee_ID FROM OrderAssignment WHERE Assignment_ID = '00000134'");
    SetMicroAvailabilityBitmask(*db1, employee, false, DateTime(Day, QTime(8, 0)), DateTime(Day, QTime(12, 0)));
    WhenModal([&](TForm &calendar) {
        const auto *month = calendar.Find<TMonthPlanner>("PlannerMonth");
        SavePicture(&calendar, "employee-calendar");
        EXPECT_EQ(LayoutFaults(&calendar), "");
        const auto &items = month->Items();
        const auto command = [](const TPlannerItem &item) { return item.Commands.front(); };
        const auto onOrder = std::ranges::find_if(
            items, [&](const TPlannerItem &item) { return command(item).first == "View Order 00000074"; });
        ASSERT_NE(onOrder, items.end());
        EXPECT_EQ(onOrder->Start.Time(), QTime(8, 30));
        EXPECT_TRUE(onOrder->Text.startsWith("8:30 AM - 4:30 PM"));
        const auto free = std::ranges::find(items, DateTime(Day, QTime(8, 0)), &TPlannerItem::Start);
        ASSERT_NE(free, items.end());
        WhenModal([](TForm &detail) {
            EXPECT_TRUE(detail.Caption().endsWith("availability on 3/12/2031"));
            detail.Close();
        });
        std::function(command(*free).second)();
        calendar.Close();
    });
    OpenScreen(TLoader::LoadEmployeeCalendar, {.Key = employee});
}
