// The administrator sets up who works with the program; nobody else can.
#include "controls/fields/JexCheckListBox.h"
#include "controls/fields/JexCheckbox.h"
#include "desktop/Hooks.h"
#include "desktop/login/AdminPassword.h"
#include "foundation/database/DataSources.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "payroll/PayrollTest.h"
#include "platform/forms/PageControl.h"
#include "screens/register/ScreenRegister.h"

namespace
{
class Administration : public PayrollTest
{
protected:
    Administration()
    {
        qputenv("ODBCINI", FFolder.filePath("odbc.ini").toUtf8());
        adddsn("Larkfield", FFolder.path(), "korvel", false);
        db1->FDataSource = "Larkfield";
    }
    ~Administration() override { ResetSAPassword(); }

    void EnterPassword(const QString &password)
    {
        With("AdminPassword", [=](TForm &dialog) {
            Type(&dialog, "pdedPassword", password);
            Press(Qt::Key_Return);
        });
    }
    // Opens a tool of the desktop, works with it and leaves.
    void Tool(const char *button, const char *picture, std::function<void(TForm &)> work)
    {
        EnterPassword("Try-0ut");
        With("Administration", [=, this, work = std::move(work)](TForm &desktop) {
            With(picture, [work](TForm &screen) {
                work(screen);
                screen.Close();
            });
            Click(&desktop, button);
            desktop.Close();
        });
        EXPECT_TRUE(DesktopHooks::DoAdmin());
    }
    std::unique_ptr<TJexDatabase> LogIn(const char *user, const QString &password)
    {
        auto own = std::make_unique<TJexDatabase>();
        own->FDisplayErrors = false;
        own->DSNConnect("Larkfield", user, password);
        return own;
    }
};
} // namespace

TEST_F(Administration, ANewUserCanLogInAndMayDoNothingYet)
{
    QString password;
    Tool("btnManageUsers", "Users", [&](TForm &screen) {
        Command(screen, "Add");
        Type(&screen, "pdeUserID", "nora");
        Type(&screen, "pdeLastName", "Novak");
        Type(&screen, "pdeFirstName", "Nora");
        screen.Find<TJexCombo>("pdcbBranch")->SetItemIndex(0);
        Command(screen, "Save");
        EXPECT_TRUE(Messages().last().contains("is in no security group and may do nothing yet."));
        password = TakeMessages().section("\n\n", 1, 1);
        SavePicture(&screen, "AdminUserSaved");
    });
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(Value("SELECT RTRIM(First_Name) + ' ' + TeamKey + ' ' + DefaultRoleTab FROM CFG_UserProfile WHERE "
                    "User_ID = 'NORA' AND Active = 1 AND IsVisible = 1 AND IsAdministrator = 0"),
              "Nora TEAMLESS Personal");
    const auto own = LogIn("NORA", password);
    ASSERT_TRUE(own->Active());
    TJexSecurityManager rights;
    rights.Initialize(*own);
    EXPECT_EQ(rights.GetFormIDSecurity("EM01"), stNoAccess);
    EXPECT_EQ(rights.GetFormIDSecurity("AD06"), stNoAccess);
}

TEST_F(Administration, WhoIsMadeInactiveCannotLogInAndTheLastAdministratorStays)
{
    db1->ExecuteCommand("ALTER LOGIN RUTH WITH PASSWORD = 'Re-cru1t' "
                        "UPDATE CFG_UserProfile SET IsAdministrator = CASE User_ID WHEN 'OWEN' THEN 1 ELSE 0 END");
    Tool("btnManageUsers", "Users", [&](TForm &screen) {
        auto *list = screen.Find<TJexGridSQL>("viewGridSQL");
        for (const char *user : {"RUTH", "OWEN"}) {
            EXPECT_TRUE(list->SelectRow({"User ID"}, {user}));
            Command(screen, "Edit");
            screen.Find<TJexCheckbox>("pdcbActive")->SetChecked(false);
            Command(screen, "Save");
        }
        EXPECT_TRUE(TakeMessages().startsWith("This is the only user who may perform administrative operations."));
        Answer(mrNo);
    });
    EXPECT_EQ(Value("SELECT COUNT(*) FROM CFG_UserProfile WHERE Active = 1 AND User_ID IN ('RUTH', 'OWEN')"), "1");
    EXPECT_TRUE(Raises([&] { LogIn("RUTH", "Re-cru1t")->ExecuteCommand("SELECT COUNT(*) FROM EmployeeMaster"); }));
}

TEST_F(Administration, AGroupsRightsAreItsMembersRights)
{
    db1->ExecuteCommand(
        "ALTER LOGIN RUTH WITH PASSWORD = 'Re-cru1t' DELETE SECURITY_GROUP_MEMBER WHERE UserKey = 'RUTH'");
    Tool("btnManageSecurity", "SecurityGroups", [&](TForm &screen) {
        With("NewSecurityGroup", [](TForm &dialog) {
            dialog.Find<TJexCombo>("pdcbBase")->SelectItem("(NONE)");
            Type(&dialog, "pdeName", "Readers");
            Type(&dialog, "pdeDescription", "See employees");
            Command(dialog, "Save");
        });
        Command(screen, "Add Group...");
        EXPECT_TRUE(screen.Find<TJexGridSQL>("viewGridSQL")->SelectRow({"Name"}, {"EM01"}));
        Click(&screen, "btnLevel2");
        screen.Find<TPageControl>("pcGroup")->SetActivePageIndex(1);
        auto *members = screen.Find<TJexCheckListBox>("lbMembers");
        members->setCurrentRow(members->IndexOf("RUTH"));
        members->setFocus();
        Press(Qt::Key_Space);
        SavePicture(&screen, "AdminGroupMembers");
        Command(screen, "Save");
    });
    EXPECT_EQ(TakeMessages(), "");
    const auto own = LogIn("RUTH", "Re-cru1t");
    TJexSecurityManager rights;
    rights.Initialize(*own);
    EXPECT_EQ(rights.GetFormIDSecurity("EM01"), stRead);
    EXPECT_EQ(rights.GetFormIDSecurity("EM02"), stNoAccess);
}

TEST_F(Administration, ANewBranchHasItsPlace)
{
    Tool("btnManageBranches", "Branches", [&](TForm &screen) {
        Command(screen, "Add");
        Type(&screen, "pdeBranchID", "dec");
        Type(&screen, "pdeBranchName", "Decatur");
        Type(&screen, "pdnumBranchNumber", "7");
        Type(&screen, "pdePostalCode",
             Value("SELECT MIN(PostalCode) FROM CodeGeoLocation WHERE PostalCode IN (SELECT "
                   "PostalCode FROM CodeGeoLocation GROUP BY PostalCode HAVING COUNT(*) = 1)"));
        Press(Qt::Key_Tab);
        Type(&screen, "pdeCompanyName", "Larkfield Staffing");
        screen.Find<TPageControl>("pcBranch")->SetActivePageIndex(1);
        screen.Find<TJexCombo>("pdcbTaxGroup")->SetItemIndex(0);
        screen.Find<TJexCombo>("pdcbDepartment")->SetItemIndex(0);
        Type(&screen, "pdnumEstimator", "22.5");
        SavePicture(&screen, "AdminBranchFinancial");
        Command(screen, "Save");
        EXPECT_TRUE(TakeMessages().startsWith("You have added a new branch."));
    });
    EXPECT_EQ(Number("SELECT COUNT(*) FROM CFG_BranchProfile B JOIN CodeGeoLocation G ON G.GeoLocationKey = "
                     "B.GeoLocationKey AND G.City = B.City AND G.PostalCode = B.PostalCode WHERE Branch_ID = 'DEC' AND "
                     "Gross_Profit_Estimator = 22.5 AND IsVisible = 1"),
              1);
}

TEST_F(Administration, NobodyElseEnters)
{
    EnterPassword("guess");
    EXPECT_FALSE(DesktopHooks::DoAdmin());
    EXPECT_EQ(TakeMessages(), "Invalid Password");
    EXPECT_EQ(GetSAPassword(), "");

    db1->ExecuteCommand("ALTER LOGIN RUTH WITH PASSWORD = 'Re-cru1t'");
    db1->DSNConnect("Larkfield", "RUTH", "Re-cru1t");
    SetSAPassword("Try-0ut"); // even with the password
    EXPECT_FALSE(DesktopHooks::DoAdmin());
    EXPECT_EQ(TakeMessages(), "Only an administrator may open Korvel Administration.");
}

TEST_F(Administration, AUserChangesTheOwnPassword)
{
    db1->ExecuteCommand("ALTER LOGIN RUTH WITH PASSWORD = 'Re-cru1t'");
    db1->DSNConnect("Larkfield", "RUTH", "Re-cru1t");
    With("ChangePassword", [&](TForm &dialog) {
        const auto enter = [&](const char *old, const char *confirm) {
            Type(&dialog, "pdeOldPassword", old);
            Type(&dialog, "pdeNewPassword", "Own-w0rd");
            Type(&dialog, "pdeConfirmPassword", confirm);
            Command(dialog, "OK");
        };
        enter("Re-cru1t", "own-w0rd");
        EXPECT_EQ(TakeMessages(), "The New and Confirm passwords are not the same");
        EXPECT_TRUE(Raises([&] { enter("guess", "Own-w0rd"); }));
        EXPECT_TRUE(TakeShown().contains("Old (current) password incorrect"));
        EXPECT_TRUE(dialog.Showing());
        enter("Re-cru1t", "Own-w0rd");
    });
    EXPECT_TRUE(OpenScreen(TLoader::ShowChangePassword));
    EXPECT_TRUE(LogIn("RUTH", "Own-w0rd")->Active());
    EXPECT_TRUE(Raises([&] { LogIn("RUTH", "Re-cru1t"); }));
}
