#include "employees/entry/Velmora.h"
#include "employees/employees.h"
#include "employees/entry/EmpASAP.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

namespace
{
class VelmoraTest : public AgencyTest
{
protected:
    VelmoraTest()
    {
        User.ID = "RUTH";
        Id = db1->ExecuteCommand("SELECT MIN(Employee_ID) FROM EmployeeMaster").trimmed();
        db1->ExecuteCommand(Sql("UPDATE EmployeeMaster "
                                "SET ApprovalPending = GETDATE(), ApprovalPendingType = 'RESUME', UserOwner = 'OWEN' "
                                "WHERE Employee_ID = ?",
                                Id));
        ShowVelmora();
        Queue = g_wq.FindForm<TfrmVelmora>();
    }
    bool Lists(const QString &id) const { return Queue->viewGridSQL->SelectRow({"Employee ID", "Type"}, {id, "EM"}); }
    QString Id;
    TfrmVelmora *Queue;
};

TEST_F(VelmoraTest, ListsAUsersSubmissionsAndApprovesThem)
{
    ASSERT_TRUE(Queue);
    EXPECT_EQ(Queue->pdcbUser->GetCDCode(), "RUTH");
    EXPECT_FALSE(Lists(Id));
    db1->ExecuteCommand("UPDATE CFG_UserProfile SET Active = 0 WHERE User_ID = 'OWEN'");
    for (const char *branch : {"PEO", "SPR"}) { // who has left leaves them to the branch
        db1->ExecuteCommand(Sql("UPDATE EmployeeMaster SET branch_id = ? WHERE Employee_ID = ?", branch, Id));
        Queue->mnuRefreshClick();
        EXPECT_EQ(Lists(Id), QString("SPR") == branch);
    }
    db1->ExecuteCommand(Sql("UPDATE EmployeeMaster SET branch_id = 'PEO' WHERE Employee_ID = ? "
                            "UPDATE CFG_UserProfile SET Active = 0 WHERE branch_id = 'PEO'",
                            Id)); // the branch is closed
    Queue->mnuRefreshClick();
    EXPECT_TRUE(Lists(Id));
    Queue->pdcbUser->SetItemIndex(0);
    Queue->mnuRefreshClick();
    ASSERT_TRUE(Lists(Id));
    SavePicture(Queue, "Velmora");
    EXPECT_EQ(LayoutFaults(Queue), "");
    EXPECT_TRUE(Queue->popCommands->ItemByCaption("Check For Duplicates"));
    db1->ExecuteCommand(Sql("UPDATE N SET First_Name = E.First_Name, Last_Name = E.Last_Name, Phone = E.Phone "
                            "FROM EmployeeMaster N JOIN EmployeeMaster E ON E.Employee_ID = ? "
                            "WHERE N.Employee_ID = '00000002'",
                            Id));
    for (const TModalResult answer : {mrNo, mrYes}) { // a second record?
        Answer(answer);
        Queue->popCommands->ItemByCaption("Approve Changes")->trigger();
        Serve();
        EXPECT_TRUE(TakeMessages().contains("(00000002, "));
        EXPECT_EQ(Lists(Id), answer == mrNo);
    }
    db1->ExecuteCommand(Sql("UPDATE EmployeeMaster SET ApprovalPendingType = 'EDIT' WHERE Employee_ID = ?", Id));
    Queue->mnuRefreshClick();
    ASSERT_TRUE(Lists(Id));
    Queue->popCommands->ItemByCaption("Approve Changes")->trigger(); // of somebody on file: no question
    Serve();
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(db1->ExecuteCommand(Sql("SELECT ApprovalPendingType FROM EmployeeMaster WHERE Employee_ID = ?", Id)), "");
}

TEST_F(VelmoraTest, AResumeBeyondTheLimitHasToGoFirst)
{
    Queue->pdcbUser->SetItemIndex(0);
    Queue->mnuRefreshClick();
    ASSERT_TRUE(Lists(Id));
    const auto storeResume = [&](int size) {
        db1->ExecuteCommand(Sql("DELETE FROM Resume WHERE Employee_ID = ?", Id));
        db1->ExecuteCommand(Sql("INSERT INTO Resume (Employee_ID, Resume_Text, Resume_RTF) VALUES (?, 'x', ?)", Id,
                                QString(size, 'x')));
    };
    storeResume(51201);
    Answer(mrNo);
    Queue->mnuSelectClick();
    EXPECT_TRUE(TakeMessages().contains("larger than the maximum size"));
    EXPECT_FALSE(g_wq.FindForm<TfrmEmpASAP>());
    storeResume(51200);
    Queue->mnuSelectClick();
    EXPECT_EQ(TakeMessages(), "");
    auto *entry = g_wq.FindForm<TfrmEmpASAP>();
    ASSERT_TRUE(entry);
    EXPECT_FALSE(entry->ChangesMade()); // to look at it is no reason to be asked whether to save, and so to approve it
    auto *education = entry->Find<TJexCheckbox>("pdcbAddEducation1");
    education->SetChecked(!education->GetChecked());
    Answer(mrNo);
    entry->Close();
}
} // namespace
