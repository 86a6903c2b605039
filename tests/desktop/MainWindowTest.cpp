// Works with the program from its start to its end, as a person does.
#include "desktop/window/MainWindow.h"
#include "controls/captions/CustomLabels.h"
#include "controls/services/ScreenServices.h"
#include "desktop/login/LoginForm.h"
#include "desktop/login/StartUp.h"
#include "desktop/window/QuickLookup.h"
#include "desktop/workstation/Updates.h"
#include "foundation/database/DataSources.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/user/CommandLine.h"
#include "foundation/user/LoginMode.h"
#include "foundation/user/User.h"
#include "platform/system/IniFile.h"
#include "platform/system/Processes.h"
#include "platform/system/SysInfo.h"
#include "screens/bases/BaseForm.h"
#include "screens/lookups/List.h"
#include "screens/register/WindowList.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

#include <QApplication>
#include <QFile>
#include <QLineEdit>
#include <QScopeGuard>

namespace
{
class MainWindowTest : public AgencyTest
{
protected:
    MainWindowTest()
    {
        qputenv("ODBCINI", FFolder.filePath("odbc.ini").toUtf8());
        adddsn("Larkfield", FFolder.path(), "korvel", false);
        SetForcedPath(FFolder.path() + "/own");
        SetIniFileValue(GetReadWritePathUser() + "WORK.ini", "ShowTipAtStartup", "RUTH", "0");
        CLOptions = {};
        Trusted = {};
        User = {};
    }

    ~MainWindowTest() override
    {
        FreeForms();
        SetForcedPath({});
    }

    // Fills the login dialog that comes next.
    void LogIn(const QString &user, const QString &password)
    {
        WhenModal([=](TForm &dialog) {
            Type(&dialog, "pdedUser", user);
            Type(&dialog, "pdedPassword", password);
            SavePicture(&dialog, "login");
            Press(Qt::Key_Return);
        });
    }
    void LogIn(const QString &user) { LogIn(user, PasswordOf(user)); }

    static TeDesk2 *Start()
    {
        TeDesk2 *desktop = MakeDesktop();
        desktop->resize(1280, 800);
        desktop->Show();
        Serve();
        return desktop;
    }

    static QStringList Tabs(const TeDesk2 *desktop)
    {
        QStringList captions;
        for (const TTabSheet *page : desktop->pcRoles->Pages())
            captions << page->Caption().trimmed();
        return captions;
    }

    static void Choose(TJexCombo *combo, const QString &item) // as from its list
    {
        combo->SelectItem(item);
        combo->BoxOnChange();
        Serve();
    }

    QString Ask(const QString &question) const { return Connect()->ExecuteCommand(question); }
};

TEST_F(MainWindowTest, FromLoginToTheEnd)
{
    LogIn("RUTH");
    db1->ExecuteCommand("INSERT INTO JexScreenLabels (ScreenName, FieldName, Caption, Visible) "
                        "VALUES ('vwL', 'chkKeepListOpen', '{Stay}', 1)");
    TeDesk2 *desktop = Start();
    ASSERT_TRUE(desktop->Showing());
    EXPECT_EQ(User.Name, "Ruth Callahan");
    EXPECT_TRUE(Tabs(desktop).contains("Performance Snapshot"));
    SavePicture(desktop, "main-window");
    EXPECT_EQ(LayoutFaults(desktop), "");

    // The keys lead from tab to tab, and typing into the screen in front.
    for (const char *screen : {"Calendar", "Task List", "Customer Lookup"}) {
        Press(Qt::Key_Tab, Qt::ControlModifier);
        EXPECT_EQ(desktop->pdcbOpenScreens->GetEditText(), screen);
        SavePicture(desktop, QString("tab-") + screen);
    }
    const auto *customers = g_wq.FindForm<TvwL>();
    ASSERT_TRUE(customers);
    EXPECT_EQ(customers->chkKeepListOpen->GetLabel(), "Stay");
    EXPECT_FALSE(Visible(customers->chkKeepListOpen)) << "a tab stays open anyway";
    EXPECT_TRUE(dynamic_cast<QLineEdit *>(QApplication::focusWidget()));

    // Another role; its quick lookup stands on a tab.
    Choose(desktop->pdcbUserRole, "Service");
    auto *lookup = g_wq.FindForm<TfrmQuickLookup>();
    ASSERT_TRUE(lookup && lookup->Docked());
    Choose(desktop->pdcbOpenScreens, "Quick Lookup");
    Type(lookup->pdcbSearch->GetEdt(), "Harg");
    Press(Qt::Key_Return);
    EXPECT_GT(lookup->viewGridSQL->GetRowCount(), 0);
    SavePicture(desktop, "role-tabs");

    // A screen of its own is listed, and keeps another user out until it is closed.
    OpenScreen(TLoader::ShowPerformanceSnapshot);
    Serve();
    EXPECT_TRUE(desktop->pdcbOpenScreens->GetItems().contains("Performance Snapshot"));
    desktop->swapdb(true);
    EXPECT_TRUE(TakeMessages().contains("must be closed before you can change\nthe database or user ID"));
    for (TForm *form : g_wq.Forms())
        if (!form->Docked())
            form->Close();
    Serve();

    // Another user: her rights and her role. Captions that were customized meanwhile aren't lost.
    LabelList.AddLabel("frmEmpMaster", "pdeNickName", {.Caption = "Goes By"});
    Answer(mrYes);
    LogIn("MAY");
    desktop->swapdb(true);
    Serve();
    EXPECT_EQ(Ask("SELECT Caption FROM JexScreenLabels WHERE FieldName = 'pdeNickName'"), "{Goes By}");
    EXPECT_EQ(User.ID, "MAY");
    EXPECT_EQ(desktop->pdcbUserRole->GetEditText(), "Reception");
    EXPECT_FALSE(desktop->mnuUser->MenuItemByCaption("Reporter")->Visible());

    // A failed change brings the former user back.
    LogIn("OWEN", "wrong");
    WhenModal([](TForm &dialog) { dialog.SetModalResult(mrCancel); });
    desktop->swapdb(true);
    Serve();
    EXPECT_TRUE(TakeMessages().contains("Unable to login to the database."));
    EXPECT_EQ(User.ID, "MAY");
    EXPECT_TRUE(Tabs(desktop).contains("Quick Lookup"));

    desktop->Close();
    Serve();
    EXPECT_FALSE(desktop->Showing());
    EXPECT_TRUE(g_wq.Forms().empty());
    EXPECT_EQ(Ask("SELECT COUNT(*) FROM CFG_LOCK"), "0");
}

TEST_F(MainWindowTest, TabsThatAUserMayNotSeeAreLeftOut)
{
    Ask("UPDATE SECURITY_GROUP_MEMBER SET GroupKey = (SELECT GroupKey FROM SECURITY_GROUP WHERE Name = '(NONE)') "
        "WHERE UserKey = 'RUTH'");
    LogIn("RUTH");
    const TeDesk2 *desktop = Start();
    EXPECT_FALSE(Tabs(desktop).contains("Customer Lookup"));
    EXPECT_FALSE(TakeMessages().contains("sufficient access rights"));
}

TEST_F(MainWindowTest, WhoGetsAnotherGroupGoesOn)
{
    LogIn("RUTH");
    TeDesk2 *desktop = Start();
    const QStringList tabs = Tabs(desktop);
    const auto change = [&](const char *statement) { Ask(QString(statement) + " EXECUTE SECURITY_RECONCILE"); };
    const auto menu = [&] { return desktop->mnuUser->MenuItemByCaption("Employee")->Enabled(); };
    change("SELECT * INTO FormerGroups FROM SECURITY_GROUP_MEMBER DELETE SECURITY_GROUP_MEMBER");
    Allows("EM01"); // with the next click
    Serve();
    EXPECT_TRUE(TakeMessages().contains("sufficient access rights"));
    EXPECT_FALSE(menu());
    change("INSERT INTO SECURITY_GROUP_MEMBER SELECT * FROM FormerGroups");
    desktop->LookForRights();
    Serve();
    EXPECT_TRUE(menu());
    EXPECT_EQ(Tabs(desktop), tabs);
    EXPECT_FALSE(g_wq.Forms().empty());
}

TEST_F(MainWindowTest, ARecordStaysOnItsTabUntilItIsDeleted)
{
    Ask("UPDATE CFG_UserProfile SET IsPersonalRoles = 1, DefaultRoleTab = 'Personal' WHERE User_ID = 'RUTH' "
        "INSERT INTO TABROLES (SequenceKey, UserKey, LineData) "
        "VALUES (1060000, 'RUTH', '\"OM\", \"Mine\",\"00000018\",\"\",\"\"')");
    LogIn("RUTH");
    TeDesk2 *desktop = Start();
    auto *order = g_wq.FindForm<TBaseForm>();
    ASSERT_TRUE(order && order->Docked());
    Type(order, "pdePositionTitle", "Not saved yet");
    Answer(mrCancel);
    desktop->Close(); // asks once
    Serve();
    EXPECT_EQ(TakeMessages().count("not been saved"), 1);
    ASSERT_TRUE(desktop->Showing() && order->Docked());
    const TMenuItem *close = order->MenuRegular->MenuItemByCaption("Close");
    for (const char *role : {"Service", "Personal"}) { // elsewhere it is a window of its own, that can be closed
        desktop->SetRoleTabs(role);
        EXPECT_EQ(close->Visible(), !order->Docked()) << role;
        EXPECT_EQ(order->Docked(), QString(role) == "Personal");
    }
    Answer(mrYes);
    order->bDeleteClick();
    Serve();
    EXPECT_TRUE(TakeMessages().contains("Delete successful"));
    EXPECT_FALSE(g_wq.FindForm<TBaseForm>());
}

TEST_F(MainWindowTest, CancelledLoginEndsTheProgram)
{
    WhenModal([](TForm &dialog) {
        EXPECT_EQ(dialog.Caption(), "Login to Korvel Brevane");
        EXPECT_EQ(dynamic_cast<TLoginForm &>(dialog).GetDSN(), "Larkfield");
        EXPECT_EQ(LayoutFaults(&dialog), "");
        Press(Qt::Key_Escape);
    });
    EXPECT_FALSE(Start()->Showing());
}

TEST_F(MainWindowTest, ADesksAutomaticLoginGoesToTheSuccessor)
{
    CLOptions.AutoLoginFileName = FFolder.filePath("login");
    TUser former;
    former.ID = "OWEN";
    former.Password = PasswordOf("OWEN");
    former.DataSourceName = "Larkfield";
    CLOptions.WriteAutoLogin(former);
    Ask("UPDATE CFG_UserProfile SET Active = 0 WHERE User_ID = 'OWEN'");
    SetIniFileValue(WorkFile(), "ShowTipAtStartup", "ADMIN", "0");
    LogIn("ADMIN"); // sets the desk up
    TeDesk2 *desktop = Start();
    EXPECT_TRUE(TakeMessages().contains("either inactive or does not exist"));
    EXPECT_EQ(CLOptions.AutoLoginUser, "OWEN");
    LogIn("MAY");
    desktop->swapdb(true);
    Serve();
    desktop->Close();
    Serve();
    TCLOptions next;
    next.AutoLoginFileName = CLOptions.AutoLoginFileName;
    next.ReadAutoLogin();
    EXPECT_EQ(next.username, "MAY");
}

// Who may come in, by the agency's login mode and the user's profile.
TEST_F(MainWindowTest, KeepsToTheLoginMode)
{
    struct Case {
        const char *Mode, *Before, *Says;
    };
    const Case cases[] = {
        {"TRUSTED", "", "This database allows trusted logins only"},
        {"ENCRYPTED", "", "This database requires encrypted passwords"},
        {"OPEN", "", "Invalid Security\\LoginMode config key [OPEN]"},
        {"SQL", "DELETE SECURITY_GROUP_MEMBER WHERE UserKey = 'OWEN'", "is in no security group"},
        {"SQL", "UPDATE CFG_UserProfile SET Active = 0 WHERE User_ID = 'OWEN'", "either inactive or does not exist"},
    };
    const auto setup = Connect();
    for (const Case &mode : cases) {
        SCOPED_TRACE(mode.Mode);
        setup->ExecuteCommand(
            Sql("UPDATE JexSysConfig SET ValueString = ? WHERE ConfigKey = 'Security\\LoginMode'", mode.Mode));
        if (*mode.Before)
            setup->ExecuteCommand(mode.Before);
        LogIn("OWEN");
        WhenModal([](TForm &dialog) { dialog.SetModalResult(mrCancel); });
        TeDesk2 *desktop = Start();
        EXPECT_FALSE(desktop->Showing());
        EXPECT_TRUE(TakeMessages().contains(mode.Says));
        desktop->Free();
        windowlist->Free();
        Serve();
    }
}

TEST_F(MainWindowTest, ATerminalServersUpdateKeepsOthersOut)
{
    OtherUpdater = "/bin/true";
    DebugCitrix = true;
    const auto reset = qScopeGuard([] {
        OtherUpdater.clear();
        DebugCitrix = false;
    });
    MachineGate installing(InstallationIn(QCoreApplication::applicationDirPath()));
    ASSERT_TRUE(installing.Take());
    EXPECT_FALSE(Start()->Showing()); // without a login
    installing.Release();
    FreeForms();
    LogIn("RUTH");
    EXPECT_TRUE(Start()->Showing());
}

// What a login reads can fail after the password was right: the connection breaks, or the database is being repaired.
TEST_F(MainWindowTest, ALoginThatFailsHalfwayBringsTheFormerUserBack)
{
    LogIn("RUTH");
    TeDesk2 *desktop = Start();
    const auto setup = Connect();
    setup->ExecuteCommand("DENY SELECT ON CFG_Configuration TO MAY");
    LogIn("MAY");
    desktop->swapdb(true);
    Serve();
    EXPECT_TRUE(TakeMessages().contains("You don't have permission for this."));
    EXPECT_EQ(User.ID, "RUTH");
    EXPECT_TRUE(Tabs(desktop).contains("Performance Snapshot"));
}

TEST_F(MainWindowTest, AGroupsLoginIsThatOfTheSystemsUser)
{
    const TSysInfoWorkstation machine;
    const QString user = machine.m_sUsername, account = machine.m_sComputerName + u'\\' + user;
    const QString login = Sql("?", SqlName(account));
    db1->ExecuteCommand(Sql("EXEC sp_grantlogin ?", account));
    db1->ExecuteCommand(QStringLiteral("CREATE USER %1 FOR LOGIN %1").arg(login));
    db1->ExecuteCommand(Sql("EXEC sp_addrolemember 'KORVEL_USER', ?", account));
    db1->ExecuteCommand(Sql("UPDATE CFG_UserProfile SET User_ID = ? WHERE User_ID = 'RUTH' UPDATE JexSysConfig "
                            "SET ValueString = 'TRUSTED' WHERE ConfigKey = 'Security\\LoginMode'",
                            user.toUpper()));
    Trusted.ParseParameters(FFolder.path() + ":korvel:Staff");
    Trusted.SetActive(true);
    TeDesk2 *desktop = Start();
    ASSERT_TRUE(desktop->Showing()) << TakeMessages().toStdString();
    EXPECT_EQ(User.Name, "Ruth Callahan");
    EXPECT_EQ(DataSourceValue("Korvel-PRINT", "Trusted_Connection"), "Yes");
    desktop->Close();
    Trusted.SetActive(false);
}

TEST_F(MainWindowTest, AsksBeforeItLeavesAScreenThatStaysOpen)
{
    class Stubborn : public TBForm
    {
    public:
        void FormClose(TCloseAction &action) override { action = TCloseAction::None; }
    };
    LogIn("RUTH");
    TeDesk2 *desktop = Start();
    MakeForm<Stubborn>()->Show();
    const QPointer<TForm> next = MakeForm<TBForm>();
    next->Show();
    Answer(mrNo);
    desktop->Close();
    Serve();
    EXPECT_FALSE(next) << "each is asked for its changes";
    EXPECT_TRUE(desktop->Showing());
    EXPECT_TRUE(TakeMessages().contains("Do you want to exit Korvel now?"));
    EXPECT_FALSE(Tabs(desktop).isEmpty());
    Answer(mrYes);
    desktop->Close();
    EXPECT_FALSE(desktop->Showing());
}

TEST_F(MainWindowTest, AnUpdateLeavesNoScreenBehind)
{
    LogIn("RUTH");
    TeDesk2 *desktop = Start();
    OpenScreen(TLoader::LoadCustomerMasterForm, {"00000001"});
    Serve();
    TForm *customer = g_wq.Forms().back();
    Type(customer, "pdeLegalName", "Typed before the update");
    Answer(mrOk);  // this program is too old
    Answer(mrYes); // save the changes
    Connect()->ExecuteCommand("DELETE FROM JexSysConfig WHERE ConfigKey IN ('Korvel\\BuildMin', 'Korvel\\BuildMax') "
                              "INSERT INTO JexSysConfig (ConfigKey, ValueString) VALUES ('Korvel\\BuildMin', '99-A0') "
                              "INSERT INTO JexSysConfig (ConfigKey, ValueString) VALUES ('Korvel\\BuildMax', '99-A0')");
    FormDestroyCommandWithFlag({}, CHECK_AUTO_UPDATE_FLAG);
    Serve();
    EXPECT_FALSE(desktop->Showing());
    EXPECT_TRUE(g_wq.Forms().empty());
    EXPECT_EQ(Ask("SELECT Legal_Name FROM CustomerMaster WHERE Customer_ID = '00000001'"), "Typed before the update");
}

TEST_F(MainWindowTest, WhoIsMadeInactiveAtWorkIsToldAndCanLeave)
{
    LogIn("RUTH");
    TeDesk2 *desktop = Start();
    OpenScreen(TLoader::LoadCustomerMasterForm, {"00000001"});
    Serve();
    TForm *customer = g_wq.Forms().back();
    Type(customer, "pdeLegalName", "Typed too late");
    Connect()->ExecuteCommand(
        "UPDATE CFG_UserProfile SET Active = 0 WHERE User_ID = 'RUTH' EXECUTE SECURITY_RECONCILE");
    Answer(mrOk);
    EXPECT_EQ(Connect()->ExecuteCommand("SELECT COUNT(*) FROM CFG_LOCK WHERE USER_ID = 'RUTH'"), "0");
    Guarded([&] { customer->Close(); });
    EXPECT_EQ(TakeMessages().count("You no longer have access to this database."), 1);
    Serve();
    EXPECT_EQ(std::ranges::count(g_wq.Forms(), customer), 0);
    Guarded([&] { desktop->Close(); });
    EXPECT_FALSE(desktop->Showing());
}

// A command that fails does not keep the next ones waiting; a record that is asked for twice opens once.
TEST_F(MainWindowTest, DoesWhatScreensLeaveToIt)
{
    LogIn("RUTH");
    TeDesk2 *desktop = Start();
    FormDestroyCommandWithFlag("UPDATE NO_SUCH_TABLE SET User_ID = ''", fdUnLock);
    FormDestroyCommandWithFlag("UPDATE CustomerMaster SET Legal_Name = 'Told' WHERE Customer_ID = '00000001'",
                               fdUnLock);
    for (int i = 0; i < 2; ++i)
        FormDestroyCommandWithFlag("00000015", LOAD_EMPLOYEE_MASTER_FLAG);
    Serve();
    EXPECT_TRUE(TakeMessages().contains("NO_SUCH_TABLE"));
    EXPECT_EQ(Ask("SELECT Legal_Name FROM CustomerMaster WHERE Customer_ID = '00000001'"), "Told");
    EXPECT_EQ(desktop->pdcbOpenScreens->GetItems().filter("Employee Master").size(), 1);
}

// The settings files of people who work at changing places.
TEST_F(MainWindowTest, SettingsTravelWithRoamingUsers)
{
    const auto setup = Connect();
    for (const auto &[user, line] : {std::pair("RUTH", "WORK-[SystemConfiguration]"),
                                     {"RUTH", "DADURI-[GAUGES]"},
                                     {"RUTH", "WORK-StartOfDay=6"},
                                     {"OWEN", "WORK-StartOfDay=9"}})
        setup->ExecuteCommand(Sql("INSERT INTO UserProfileSettings (UserKey, LineData) VALUES (?, ?)", user, line));
    setup->ExecuteCommand("UPDATE JexSysConfig SET ValueString = '-DOROAMING' WHERE ConfigKey = 'Korvel\\CommandLine'");
    LogIn("RUTH");
    TeDesk2 *desktop = Start();
    EXPECT_EQ(WorkStation.StartofDay, 6);
    WorkStation.StartofDay = 7;
    SaveInternalConfigurationIntoLocalINIs();
    desktop->swapdb(false); // back from the administration
    EXPECT_EQ(WorkStation.StartofDay, 7);
    desktop->Close();
    EXPECT_EQ(Ask("SELECT LineData FROM UserProfileSettings WHERE UserKey = 'RUTH' AND LineData LIKE '%StartOfDay%'"),
              "WORK-StartOfDay=7");
    EXPECT_EQ(Ask("SELECT COUNT(*) FROM UserProfileSettings WHERE UserKey = 'OWEN'"), "1");
}
} // namespace
