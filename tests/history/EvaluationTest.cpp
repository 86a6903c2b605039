#include "support/AgencyTest.h"

#include "foundation/user/LoginSettings.h"
#include "foundation/user/User.h"
#include "platform/net/Mail.h"
#include "screens/bases/RecordForm.h"
#include "screens/shared/Dossier.h"

namespace
{
class EvaluationTest : public AgencyTest
{
protected:
    const QString FAssignment = Stored("SELECT MAX(Assignment_ID) FROM OrderAssignment");
    const QString FRow =
        " FROM Tamsin_AssignmentMerit WHERE Assignment_ID = '" + FAssignment + "' AND Strength = 'Types fast'";
};
} // namespace

TEST_F(EvaluationTest, TakesEverybodyFromTheAssignmentAndRecksTheScore)
{
    auto *form = Open<TRecordForm>(TLoader::LoadAssignmentMeritForm, {.Context = FAssignment});
    ASSERT_TRUE(form);
    Type(form, "pdcbQuality", "100");
    Type(form, "pdcbInitiative", "075");
    EXPECT_EQ(TextOf(form, "pdeScore"), "88"); // 87.5
    Type(form, "pdmStrength", "Types fast");
    Type(form, "pdmeDateSent", "12/01/2026");
    Type(form, "pdmeAppraisalDate", "12/15/2026");
    SavePicture(form, "evaluation-sheet");
    EXPECT_EQ(Save(), "");
    EXPECT_EQ(Stored("SELECT Score" + FRow), "88");
    EXPECT_EQ(Stored("SELECT RTRIM(Employee_ID) + Order_ID + Customer_ID" + FRow),
              Stored("SELECT RTRIM(Employee_ID) + Order_ID + Customer_ID FROM OrderAssignment WHERE Assignment_ID = '" +
                     FAssignment + "'"));

    // A rating of the agency's own shows from the moment that one record has it.
    const QString id = Stored("SELECT Merit_ID" + FRow);
    db1->ExecuteCommand("UPDATE Tamsin_AssignmentMerit SET Custom_Code_7 = '025' WHERE Merit_ID = '" + id + "'");
    form = Open<TRecordForm>(TLoader::LoadAssignmentMeritForm, {.Key = id});
    EXPECT_TRUE(TextOf(form, "pdcbCustom7").startsWith("025"));
    EXPECT_TRUE(Control(form, "pdcbCustom7")->isVisible());
    EXPECT_FALSE(Control(form, "pdcbCustom6")->isVisible());
    EXPECT_TRUE(form->windowTitle().contains(" at ")) << form->windowTitle().toStdString();
}

TEST_F(EvaluationTest, RefusesAnUnknownAssignment)
{
    auto *form = Open<TRecordForm>(TLoader::LoadEmployeeSatisfactionForm);
    Type(form, "pdeAssignmentID", "99999999");
    Save();
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM Tamsin_EmployeeSatisfaction WHERE Assignment_ID = '99999999'"), "0");
}

TEST_F(EvaluationTest, NewOnesAreForThoseWhoMayWrite)
{
    LogIn("RUTH", {{"PS01", stRead}});
    EXPECT_FALSE(Open<TRecordForm>(TLoader::LoadEmployeeSatisfactionForm));
    EXPECT_TRUE(TakeShown().contains("permission"));
}

// The form goes out in the agency's own template, with the mail's text beside it; what was refused stays to be sent.
TEST_F(EvaluationTest, MailsFormsAndNamesWhoDidNotGetOne)
{
    Replace(CustomTamsin, true);
    Replace(User.IsPrintDossier, true);
    QStringList sent;
    Replace(MailHook, [&](const TMail &mail, bool) {
        if (mail.To.contains("gone@example.com"))
            throw EMail("unknown");
        sent << mail.To.join(',') + ": " + mail.Subject + "\n" + mail.Body;
    });
    const QStringList two = db1->GetOneColumn("SELECT TOP 2 Assignment_ID FROM OrderAssignment ORDER BY 1", 1);
    db1->ExecuteCommand("UPDATE OrderAssignment SET Tamsin_Merit_Printed = NULL");
    GlobalTamsinList = {two[0] + "iris@example.com", two[1] + "gone@example.com"};
    PrintDossier("frmPrepareMeritEvaluation", "X", false, true);
    ASSERT_EQ(sent.size(), 1);
    EXPECT_TRUE(sent[0].startsWith("iris@example.com: Request from Ruth")) << sent[0].toStdString();
    EXPECT_FALSE(sent[0].contains("$$$")) << sent[0].toStdString();
    EXPECT_TRUE(TakeMessages().contains("gone@example.com: unknown"));
    EXPECT_EQ(Stored("SELECT MAX(Assignment_ID) FROM OrderAssignment WHERE Tamsin_Merit_Printed IS NOT NULL"), two[0]);
    EXPECT_TRUE(GlobalTamsinList.isEmpty());

    Configure("Security\\BranchFilter", "BRANCH");
    LogIn("NINA");
    User.IsPrintDossier = true;
    GlobalTamsinList = {Stored("SELECT MIN(A.Assignment_ID) FROM OrderAssignment A "
                               "JOIN OrderMaster O ON O.Order_ID = A.Order_ID WHERE O.branch_id = 'CHA'") +
                        "iris@example.com"};
    PrintDossier("frmPrepareMeritEvaluation", "X", false, true);
    EXPECT_TRUE(TakeShown().contains("branch security"));
    EXPECT_EQ(sent.size(), 1);
}
