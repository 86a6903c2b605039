// The calendar, its dialog for a new appointment, and the reminders.
#include "history/Calendar.h"
#include "controls/fields/EditMask.h"
#include "desktop/Hooks.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "foundation/values/Dates.h"
#include "history/AddAppointment.h"
#include "history/Entries.h"
#include "history/Reminders.h"
#include "history/TaskList.h"
#include "history/history.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

#include <QTest>

namespace
{
class Calendar : public AgencyTest
{
protected:
    ~Calendar() override { ReminderLauncher().Stop(); }
    static QString Value(const char *column, const QString &key)
    {
        return db1->ExecuteCommand(Sql("SELECT ? FROM Planner WHERE PlannerKey = ?", SqlName(column), key)).trimmed();
    }
    // An appointment of hers; its key.
    static QString Appointment(const DateTime &start, const DateTime &alarm = {})
    {
        db1->ExecuteCommand(Sql("UPDATE Planner "
                                "SET DatetimeActual = ?, DatetimeAlarm = ?, DurationMinutes = 45, IsCompleted = 0, "
                                "UserOwner = 'RUTH', EventCode = 'GC' WHERE PlannerKey = '00000002'",
                                start, alarm));
        return "00000002";
    }
    static TfrmPlannerCalendar *Opened()
    {
        ShowCalendar();
        Serve();
        return g_wq.FindForm<TfrmPlannerCalendar>();
    }
};
} // namespace

TEST_F(Calendar, ShowsDaysAndTheirCounts)
{
    const DateTime nine(QDate::currentDate(), QTime(9, 0));
    const QString key = Appointment(nine);
    auto *calendar = Opened();
    EXPECT_TRUE(calendar->lblAppointments->text().endsWith("appointments") ||
                calendar->lblAppointments->text() == u"One appointment");
    for (auto *page : {calendar->Views().tsDaily, calendar->Views().tsWeekly, calendar->Views().tsMonthly}) {
        calendar->Views().pcCalendar->SetActivePage(page);
        SavePicture(calendar, "calendar-" + page->objectName());
    }
    EXPECT_EQ(LayoutFaults(calendar), "");

    // Calls that are due count, too: who works by them has nothing else.
    db1->ExecuteCommand("UPDATE Planner SET IsCompleted = 1 WHERE DatetimeActual IS NULL");
    db1->ExecuteCommand("UPDATE ContactMaster SET Auto_Planning_Next_Date = NULL");
    db1->ExecuteCommand("UPDATE ContactMaster SET Auto_Planning_Next_Date = GETDATE() - 1, UserOwner = 'RUTH' "
                        "WHERE Contact_ID IN (SELECT TOP 2 Contact_ID FROM ContactMaster WHERE INACTIVE = 0)");
    calendar->Rebuild();
    EXPECT_EQ(calendar->lblTasks->GetCaption(), "2 suggested tasks");

    InsertPlannerItem({.Event = "GC", .Subject = "Ask for the gate", .User = "RUTH", .Due = DateTime::Now()});
    WhenModal([this](TForm &tasks) {
        SavePicture(&tasks, "suggested-tasks");
        EXPECT_EQ(LayoutFaults(&tasks), "");
        auto &list = dynamic_cast<TBaseViewGridForm &>(tasks);
        EXPECT_TRUE(list.viewGridSQL->SelectRow({"Subject"}, {"Ask for the gate"}));
        list.viewGridSQL->SetCellText("Select", "1");
        Answer(mrYes);
        list.mnuMain->Click(list.mnuMain->MenuItemByCaption("Delete"));
        EXPECT_TRUE(TakeMessages().startsWith("You are about to remove this Task entry."));
        EXPECT_FALSE(list.viewGridSQL->SelectRow({"Subject"}, {"Ask for the gate"}));
        list.mnuSelectClick();
        tasks.SetModalResult(mrCancel);
    });
    WhenModal([](TForm &editor) { editor.SetModalResult(mrCancel); }); // to make it an appointment
    Click(calendar->lblTasks);

    db1->ExecuteCommand(Sql("UPDATE Planner SET IsManaged = 1 WHERE PlannerKey = ?", key));
    calendar->Rebuild();
    const TPlannerItem item = [&] {
        const auto &items = dynamic_cast<TPlannerView *>(Control(calendar, "PlannerDay"))->Items();
        return *std::ranges::find(items, key, &TPlannerItem::Key);
    }();
    EXPECT_EQ(item.End, nine.AddMinutes(75));
    ASSERT_EQ(item.Commands.size(), 3u);
    db1->ExecuteCommand(Sql("UPDATE Planner SET DatetimeActual = ? WHERE PlannerKey = ?", nine.AddMinutes(60), key));
    item.Commands[2].second();
    EXPECT_TRUE(TakeMessages().startsWith("Someone else has since changed"));
    EXPECT_NE(Value("DatetimeActual", key), "");
    item.Commands[2].second(); // a managed one becomes a task again
    EXPECT_EQ(Value("DatetimeActual", key), "");
    EXPECT_EQ(Value("PlannerKey", key), key);

    Appointment(nine);
    calendar->Rebuild();
    LogIn("RUTH", {{"AG05", stReadWriteChange}});
    item.Commands[2].second();
    EXPECT_TRUE(TakeShown().contains("permission to delete"));
    EXPECT_NE(Value("DatetimeActual", key), "");
}

TEST_F(Calendar, FollowsWhatIsPlannedElsewhere)
{
    Appointment({QDate(2026, 5, 4), QTime(9, 0)});
    auto *calendar = Opened();
    const QString before = calendar->lblAppointments->text();
    Appointment({QDate::currentDate(), QTime(9, 0)});
    PlannerHasChanged();
    EXPECT_NE(calendar->lblAppointments->text(), before);
    Control(calendar, "PlannerDay")->setFocus();
    Press(Qt::Key_Down);
    EXPECT_TRUE(calendar->lblSelectedItem->text().contains("Item: ")) << "no appointment is chosen by key";

    WhenModal([](TForm &dialog) {
        EXPECT_NE(dynamic_cast<TAddApp &>(dialog).dtStart->GetTime(), QTime(9, 0));
        dialog.SetModalResult(mrCancel);
    });
    QWidget *day = dynamic_cast<QAbstractScrollArea *>(Control(calendar, "PlannerDay"))->viewport();
    QTest::mouseClick(day, Qt::LeftButton, {}, {day->width() - 20, day->height() - 20});
    SavePicture(calendar, "calendar-free-time");
    QTest::mouseDClick(day, Qt::LeftButton, {}, {day->width() - 20, day->height() - 20});
}

TEST_F(Calendar, GoesOnToTheNewDay)
{
    const QDate today = QDate::currentDate();
    auto *calendar = Opened();
    LoadViewTasks();
    auto *tasks = g_wq.FindForm<TfrmViewTasks>();
    for (const int days : {1, 20}) { // she looks at another day on purpose
        calendar->Views().SelectDay(today.addDays(-days));
        tasks->MonthView->OnSelectDay(today.addDays(-days));
        DesktopHooks::DayHasBegun(today.addDays(-1));
        EXPECT_EQ(calendar->Views().Selected() == today, days == 1);
        EXPECT_EQ(tasks->MonthView->selectedDate() == today, days == 1);
    }
}

TEST_F(Calendar, AnAppointmentIsCanceledWhateverStandsInItsFields)
{
    const auto dialog = MakeDialog<TAddApp>();
    dialog->Initialize("RUTH", {QDate(2026, 5, 4), QTime(8, 0)}, 15);
    dialog->Show();
    Type(dialog->dtStart->TimeBox(), "99:99");
    Click(dialog->bCancel);
    EXPECT_EQ(TakeMessages(), "");
}

TEST_F(Calendar, AddsAnAppointmentThatKeepsItsLengthWhenItMoves)
{
    const auto dialog = MakeDialog<TAddApp>();
    dialog->Initialize("RUTH", {QDate(2026, 5, 4), QTime(23, 30)}, 15);
    EXPECT_EQ(dialog->subject->GetEditText(), "11:30 PM to 11:45 PM");
    dialog->Show();
    SavePicture(dialog.get(), "add-appointment");
    EXPECT_EQ(LayoutFaults(dialog.get()), "");
    dialog->dtStart->SetTime({23, 50});
    dialog->subject->SetEditText("Ann's review");
    dialog->alarm->SetItemIndex(5); // half an hour
    dialog->Comment->SetFocus();
    Press(Qt::Key_F9);
    EXPECT_EQ(dialog->dtEnd->GetDateTime(), "05/05/2026 12:05 AM");
    const QString key = db1->ExecuteCommand("SELECT MAX(PlannerKey) FROM Planner").trimmed();
    EXPECT_EQ(Value("DurationMinutes", key), "9"); // to the end of its day
    EXPECT_EQ(Value("DatetimeAlarm", key), "5/4/2026 11:20:00 PM");
    const auto may = AppointmentsOfMonth({2026, 5, 1}, "RUTH");
    const auto added = std::ranges::find(may, key, &TAppItem::AgID);
    ASSERT_NE(added, may.end());
    EXPECT_EQ(added->Subject, "Ann's review");
}

TEST_F(Calendar, RemindsOnceUntilItIsAnswered)
{
    const DateTime now = DateTime::Now();
    db1->ExecuteCommand("UPDATE Planner SET DatetimeAlarm = NULL");
    const QString key = Appointment(now.AddMinutes(10), now.AddMinutes(-1));
    TReminderLauncher &launcher = ReminderLauncher();
    const auto reminder = [&] {
        launcher.ShowNextAlarm();
        Serve();
        TfrmReminder *found = nullptr;
        int count = 0;
        for (TForm *form : OpenForms())
            if (auto *open = dynamic_cast<TfrmReminder *>(form); open && !open->Freed() && ++count)
                found = open;
        EXPECT_LE(count, 1);
        return found;
    };
    EXPECT_FALSE(reminder()); // nobody has logged on
    launcher.Start();
    TfrmReminder *shown = reminder();
    ASSERT_TRUE(shown);
    EXPECT_EQ(reminder(), shown);
    SavePicture(shown, "reminder");
    EXPECT_EQ(LayoutFaults(shown), "");
    Click(shown->bSnooze); // until five minutes before the start
    EXPECT_FALSE(reminder());
    EXPECT_EQ(JexStrToDateTime(Value("DatetimeAlarm", key)).Time().minute(), now.AddMinutes(5).Time().minute());

    Appointment(now.AddMinutes(10), now.AddMinutes(-1));
    launcher.FillAlarmList();
    shown = reminder();
    ASSERT_TRUE(shown);
    const QString other = InsertPlannerItem(
        {.Event = "GC", .Subject = "Dentist", .User = "RUTH", .Due = now, .IsAppointment = true, .Alarm = now});
    launcher.FillAlarmList();
    launcher.ShowNextAlarm();
    auto *second = dynamic_cast<TfrmReminder *>(OpenForms().back());
    ASSERT_TRUE(second);
    EXPECT_EQ(second->PlannerKey(), other);
    EXPECT_NE(second->pos(), shown->pos());
    Click(second->bDismiss);
    Click(shown->bDismiss);
    EXPECT_FALSE(reminder());
    EXPECT_EQ(Value("DatetimeAlarm", key), "");

    Appointment(now.AddMinutes(10), now.AddMinutes(-1));
    launcher.FillAlarmList();
    shown = reminder();
    ASSERT_TRUE(shown);
    Appointment(now.AddDays(1), now.AddDays(1).AddMinutes(-10)); // moved while the reminder is on the screen
    Click(shown->bDismiss);
    EXPECT_NE(Value("DatetimeAlarm", key), "") << "nobody is reminded tomorrow";

    for (const int days : {-1, -2}) { // after an absence
        const DateTime missed = now.AddDays(days);
        InsertPlannerItem({.Event = "GC",
                           .Subject = "Missed",
                           .User = "RUTH",
                           .Due = missed,
                           .IsAppointment = true,
                           .Alarm = missed});
    }
    launcher.FillAlarmList();
    shown = reminder();
    ASSERT_TRUE(shown);
    Click(shown->bDismissMissed);
    EXPECT_FALSE(reminder());

    Appointment(now.AddMinutes(10), now.AddMinutes(-1));
    launcher.FillAlarmList();
    db1->ExecuteDeleteCommand(Sql("DELETE FROM Planner WHERE PlannerKey = ?", key)); // by a colleague
    EXPECT_FALSE(reminder());
}

TEST(Reminders, SnoozeCountsFromTheStartOrFromNow)
{
    const QDate day(2026, 5, 4);
    const DateTime start(day, QTime(0, 3)), now(day, QTime(23, 10));
    EXPECT_EQ(SnoozedUntil(1, start, now), DateTime(day.addDays(-1), QTime(23, 58)));
    EXPECT_EQ(SnoozedUntil(7, start, now), DateTime(day.addDays(1), QTime(1, 10)));
    EXPECT_EQ(SnoozedUntil(14, start, now), DateTime(day.addDays(7), QTime(0, 3)));
    EXPECT_TRUE(SnoozedUntil(-1, start, now).IsNull());
}
