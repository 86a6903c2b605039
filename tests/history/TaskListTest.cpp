// The list of tasks and appointments that are still to be done.
#include "history/TaskList.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "foundation/values/Formats.h"
#include "history/Entries.h"
#include "history/history.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

namespace
{
class TaskList : public AgencyTest
{
protected:
    TaskList()
    {
        // Three tasks for today at eight; the last one belongs to a placement.
        db1->ExecuteCommand(Sql("UPDATE Planner "
                                "SET DatetimeSuggested = ?, DatetimeActual = NULL, IsCompleted = 0, "
                                "UserOwner = 'RUTH', OrderKey = NULL, EventCode = CASE PlannerKey "
                                "WHEN '00000001' THEN 'GC' WHEN '00000002' THEN 'FU' ELSE 'PF' END "
                                "WHERE PlannerKey <= '00000003'",
                                DateTime(QDate::currentDate(), QTime(8, 0))));
        db1->ExecuteCommand("DELETE FROM Planner WHERE PlannerKey > '00000003' AND UserOwner = 'RUTH'");
        LoadViewTasks();
        Serve();
        FList = g_wq.FindForm<TfrmViewTasks>();
    }
    void Tick(const QString &key)
    {
        ASSERT_TRUE(FList->viewGridSQL->SelectRow({"Planner ID"}, {key}));
        FList->viewGridSQL->SetCellText("Select", "1");
        FList->CheckboxEvent(true, 1, FList->viewGridSQL->GetRow());
    }
    void Command(const char *caption) { FList->popCommands->ItemByCaption(caption)->trigger(); }
    static QString Due(const QString &key)
    {
        return db1->ExecuteCommand(Sql("SELECT DatetimeSuggested FROM Planner WHERE PlannerKey = ?", key));
    }
    TfrmViewTasks *FList;
};
} // namespace

TEST_F(TaskList, ShowsTheDayAndWhatIsPastDue)
{
    EXPECT_EQ(FList->viewGridSQL->GetRowCount(), 3);
    SavePicture(FList, "task-list");
    EXPECT_EQ(LayoutFaults(FList), "");
    FList->MonthView->setSelectedDate(QDate::currentDate().addDays(1));
    EXPECT_EQ(FList->viewGridSQL->GetRowCount(), 0);
    FList->radAll->SetChecked(true);
    EXPECT_FALSE(Enabled(FList->MonthView));
    EXPECT_EQ(FList->viewGridSQL->GetRowCount(), 3);
    db1->ExecuteCommand(Sql("UPDATE Planner SET IsTimeless = 1 "
                            "UPDATE Planner SET IsTimeless = 0, DatetimeSuggested = ? WHERE PlannerKey = '00000001'",
                            DateTime::Now().AddMinutes(-1)));
    FList->radPastDue->SetChecked(true);
    EXPECT_EQ(FList->viewGridSQL->GetRowCount(), 1);
    db1->ExecuteCommand(
        Sql("UPDATE Planner SET IsTimeless = 0, DatetimeSuggested = ?", DateTime::Now().AddMinutes(-1)));
    FList->mnuRefreshClick();
    FList->viewGridSQL->SetRow(2);
    db1->ExecuteCommand(
        Sql("UPDATE Planner SET IsCompleted = 1 WHERE PlannerKey = ?", FList->viewGridSQL->CellText("Planner ID")));
    FList->mnuRefreshClick();
    EXPECT_EQ(FList->viewGridSQL->GetRow(), 2); // the next one
    FList->radAll->SetChecked(true);
    FList->pdcbUser->SelectCode("*");
    FList->mnuRefreshClick();
    EXPECT_GT(FList->viewGridSQL->GetRowCount(), 3);
}

// Who was reached needs no call before the next date; who wasn't, does: then the box is unticked.
TEST_F(TaskList, APlannedCallIsDoneWithItsReport)
{
    db1->ExecuteCommand("UPDATE ContactMaster SET UserOwner = 'RUTH', Auto_Planning_Next_Date = "
                        "CONVERT(datetime, CONVERT(date, GETDATE())) WHERE Contact_ID = '00000001'");
    FList->ckAutoPlanner->SetChecked(true);
    FList->mnuRefreshClick();
    ASSERT_TRUE(FList->viewGridSQL->SelectRow({"Contact ID", "Planner ID"}, {"00000001", ""}));
    db1->ExecuteCommand("UPDATE ContactMaster SET First_Name = 'Zed' WHERE Contact_ID = '00000001'"); // it is due still
    WhenModal([](TForm &report) {
        EXPECT_TRUE(report.Find<TJexCheckbox>("pdckAutoPlanning")->GetChecked());
        report.SetModalResult(mrCancel);
    });
    OpenTask(*FList->viewGridSQL, "HISTORY");

    // Several are done one after the other.
    db1->ExecuteCommand("UPDATE ContactMaster SET UserOwner = 'RUTH', Auto_Planning_Next_Date = "
                        "CONVERT(datetime, CONVERT(date, GETDATE())) WHERE Contact_ID = '00000002'");
    FList->mnuRefreshClick();
    for (const char *contact : {"00000001", "00000002"}) {
        ASSERT_TRUE(FList->viewGridSQL->SelectRow({"Contact ID", "Planner ID"}, {contact, ""}));
        FList->viewGridSQL->SetCellText("Select", "1");
    }
    QStringList reported;
    for (const int result : {mrOk, mrCancel})
        WhenModal([&reported, result](TForm &report) {
            reported << report.Caption();
            report.SetModalResult(result);
        });
    Command("Complete");
    reported.removeDuplicates();
    EXPECT_EQ(reported.size(), 2);

    ASSERT_TRUE(FList->viewGridSQL->SelectRow({"Contact ID", "Planner ID"}, {"00000001", ""}));
    db1->ExecuteCommand("UPDATE ContactMaster SET Auto_Planning_Next_Date = NULL"); // a colleague has called
    OpenTask(*FList->viewGridSQL, "HISTORY");
    EXPECT_TRUE(TakeMessages().contains("is no longer there"));
}

TEST_F(TaskList, CompletesOnlyWhatIsAlikeTogether)
{
    Tick("00000001");
    Tick("00000002");
    Command("Complete");
    EXPECT_EQ(TakeMessages().trimmed(), "Can only mass complete tasks of the same event and type");
    FList->viewGridSQL->SetCellText("Event Code", "GC");
    WhenModal([](TForm &editor) {
        EXPECT_TRUE(editor.Caption().contains("Complete Tasks")) << editor.Caption().toStdString();
        editor.SetModalResult(mrCancel);
    });
    Command("Complete");
}

TEST_F(TaskList, MovesTickedTasksAndKeepsTheirTime)
{
    Tick("00000001");
    Tick("00000002");
    const QDate day = QDate::currentDate();
    WhenModal([&](TForm &dialog) {
        dynamic_cast<TJexRadioButton *>(Control(&dialog, "radAdjust"))->SetChecked(true);
        Type(&dialog, "pdneDays", "2");
        dynamic_cast<TBForm &>(dialog).bSaveClick();
    });
    Command("Reschedule");
    for (const char *key : {"00000001", "00000002"})
        EXPECT_EQ(Due(key), DateTimeText({day.addDays(2), QTime(8, 0)}));
    EXPECT_EQ(Due("00000003"), DateTimeText({day, QTime(8, 0)}));

    FList->radAll->SetChecked(true);
    Tick("00000001");
    WhenModal([](TForm &dialog) {
        db1->ExecuteCommand("UPDATE Planner SET UserOwner = 'SYLVIA' WHERE PlannerKey = '00000001'");
        dynamic_cast<TBForm &>(dialog).bSaveClick();
    });
    Command("Reschedule");
    EXPECT_EQ(Due("00000001"), DateTimeText({day.addDays(2), QTime(8, 0)})) << "it is a colleague's now";
    EXPECT_NE(TakeMessages(), "");
}

TEST_F(TaskList, DeletesAllButWhatAPlacementNeeds)
{
    Tick("00000003");
    FList->viewGridSQL->SelectRow({"Planner ID"}, {"00000001"});
    FList->CheckboxEvent(true, 1, 1);
    Command("Delete");
    EXPECT_EQ(TakeMessages().trimmed(), "Please select at least one item to delete");
    Tick("00000003");
    Tick("00000001");
    Command("Delete");
    EXPECT_EQ(Due("00000001"), "");
    EXPECT_EQ(FList->viewGridSQL->GetRowCount(), 2);
}

TEST_F(TaskList, ShowsANewTaskOfAnOrderAtOnceWithItsCustomer)
{
    TPlannedItem task{.Event = "GC", .Subject = "Ask for the gate", .User = "RUTH", .Due = DateTime::Now()};
    task.Keys[ctOrder] = "00000047";
    InsertPlannerItem(task);
    PlannerHasChanged();
    ASSERT_TRUE(FList->viewGridSQL->SelectRow({"Subject"}, {"Ask for the gate"}));
    EXPECT_NE(FList->viewGridSQL->CellText("Customer"), "");
}
