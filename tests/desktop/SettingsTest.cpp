#include "controls/fields/JexCombo.h"
#include "controls/fields/JexLinkEdit.h"
#include "desktop/login/CreateConnection.h"
#include "desktop/window/CodeLists.h"
#include "desktop/window/Gauges.h"
#include "desktop/window/ManageTabRoles.h"
#include "desktop/window/RoleTabs.h"
#include "desktop/workstation/Workstation.h"
#include "desktop/workstation/WorkstationSetup.h"
#include "foundation/database/DataSources.h"
#include "foundation/services/Paths.h"
#include "foundation/user/User.h"
#include "platform/system/IniFile.h"
#include "support/AgencyTest.h"

#include <QFile>

namespace
{
class SettingsTest : public AgencyTest
{
protected:
    SettingsTest() { SetForcedPath(FFolder.path() + "/own"); }
    ~SettingsTest() override
    {
        FreeForms();
        SetForcedPath({});
    }
};

TEST_F(SettingsTest, CodeListsComeFromTheLocalFile)
{
    QFile file(FFolder.filePath("IOCODES.INI"));
    ASSERT_TRUE(file.open(QFile::WriteOnly));
    file.write(
        "[IO_Month]\nJAN=00001 January\nDEFAULT=FEB=00001 February\n\n[IO_Skill]\nDEFAULT=\nTYPE=00002 Typing\n");
    file.close();
    RebuildCodeLists(FFolder.path() + '/');
    EXPECT_EQ(IOS["IO_MONTH"], QStringList({"00001=JAN - January", "00001=FEB - February"}));
    EXPECT_EQ(IOS["IO_SKILL"], QStringList({"NO_DEFAULT", "00002=TYPE - Typing"}));
    EXPECT_EQ(IOS.size(), 2u);
    EXPECT_THROW(RebuildCodeLists("/nowhere/"), Exception);
}

// A parameter keeps one pair of quotes, however often it is saved; passwords never stand in the file.
TEST_F(SettingsTest, WorkstationSettingsLast)
{
    WorkStation = {};
    WorkStation.ProgramParameters[0] = "letter one.doc";
    WorkStation.CallEmAllPassword = "s3cret";
    WorkStation.EmailHTMLImage1 = "logo.png";
    Replace(EmailBackground[0], QString());
    SetIniFileValue(GetReadWritePathUser() + "WORK.ini", "Favorite Reports", "1", "old");
    for (int i = 0; i < 3; ++i) {
        SaveInternalConfigurationIntoLocalINIs();
        GetInternalConfigurationFromLocalINIs();
        EXPECT_EQ(WorkStation.ProgramParameters[0], "\"letter one.doc\"");
    }
    EXPECT_EQ(WorkStation.CallEmAllPassword, "s3cret");
    EXPECT_EQ(WorkStation.DefaultSaveFolder, PathDocuments());
    EXPECT_EQ(EmailBackground[0], "logo.png"); // mails have it
    QFile file(GetReadWritePathUser() + "WORK.ini");
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    const QByteArray text = file.readAll();
    EXPECT_FALSE(text.contains("s3cret"));
    EXPECT_FALSE(text.contains("Favorite Reports"));
}

TEST_F(SettingsTest, AWorkdayEndsAfterItsStart)
{
    WorkStation = {};
    WhenModal([this](TForm &setup) {
        Type(&setup, "pdneEnd", "5");
        Press(Qt::Key_F9);
        EXPECT_TRUE(setup.Modal());
        EXPECT_EQ(TakeMessages(), "Please enter an end of the workday after its start, up to 23.");
        Type(&setup, "pdneStart", "4"); // that may have been wrong
        EXPECT_EQ(TakeMessages(), "");
        Type(&setup, "pdneEnd", "18");
        Type(&setup, "pdneAppointment", "0"); // no new appointment could be saved
        Press(Qt::Key_F9);
        EXPECT_TRUE(setup.Modal());
        Type(&setup, "pdneAppointment", "30");
        Press(Qt::Key_F9);
    });
    EXPECT_FALSE(ShowWorkstationSetup());
    EXPECT_EQ(WorkStation.EndOfDay, 18);
    EXPECT_EQ(GetIniFileValue(WorkFile(), SectionOf(User.ID, "SystemConfiguration"), "EndOfDay"), "18");

    // A colleague at the same computer has his own.
    GetInternalConfigurationFromLocalINIs();
    EXPECT_EQ(WorkStation.EndOfDay, 18);
    Replace(User.ID, "COLLEAGUE");
    GetInternalConfigurationFromLocalINIs();
    EXPECT_EQ(WorkStation.EndOfDay, 17);
}

TEST_F(SettingsTest, PersonalTabsAreTheUsersOwn)
{
    for (const char *line :
         {"\"IE\", \"Maps, all\",\"https://maps.example\"", "\"OM\", \"Big one\",\"00000012\",\"\",\"\"",
          "\"OC\",\"Chief\",\"00000013\",\"\"", "\"DV\",\"Plant\",\"00000014\",\"\"", "Task List"})
        EXPECT_EQ(StoredTabLine(ShownTabLine(line)), line);

    User.ID = "RUTH";
    db1->ExecuteCommand("INSERT INTO TABROLES (SequenceKey, UserKey, LineData) VALUES (1060000, 'OWEN', 'Calendar')");
    auto *manager = MakeForm<TfrmManageTabRoles>();
    manager->PersonalRoleOnly();
    manager->Show();
    const auto add = [&](const QString &screen) {
        manager->lbAvailable->setCurrentItem(manager->lbAvailable->findItems(screen, Qt::MatchExactly).value(0));
        Click(manager, "btnAdd");
    };
    add("Quick Lookup");
    add("Performance Snapshot");
    EXPECT_TRUE(manager->lbAvailable->findItems("Quick Lookup", Qt::MatchExactly).isEmpty());
    WhenModal([](TForm &dialog) {
        Type(&dialog, "pdeDescription", "Maps: all");
        Type(&dialog, "pdeURL", "https://maps.example");
        Press(Qt::Key_F9);
        Type(&dialog, "pdeDescription", "Maps");
        Press(Qt::Key_F9);
    });
    add("Internet Site");
    EXPECT_TRUE(TakeMessages().contains("descriptions cannot contain colon characters"));
    Click(manager, "btnMoveUp");
    Click(manager, "btnApply");
    EXPECT_EQ(TabLines("Personal"),
              QStringList({"Quick Lookup", "\"IE\", \"Maps\",\"https://maps.example\"", "Performance Snapshot"}));
    EXPECT_EQ(db1->ExecuteCommand("SELECT MAX(SequenceKey) FROM TABROLES WHERE UserKey = 'RUTH'"), "1060002");
    EXPECT_EQ(db1->ExecuteCommand("SELECT COUNT(*) FROM TABROLES WHERE UserKey = 'OWEN'"), "1");
}

TEST_F(SettingsTest, MakesDataSources)
{
    qputenv("ODBCINI", FFolder.filePath("odbc.ini").toUtf8());
    adddsn("Larkfield", "(local)", " korvel ", false);
    EXPECT_EQ(DataSourceValue("Larkfield", "Server"), "(local)"); // the computer may get another name
    EXPECT_EQ(DataSourceValue("Larkfield", "Database"), "korvel");
    EXPECT_TRUE(db1->GetDSNList().contains("Larkfield"));
    adddsn("Far", "PAY01,1450", "korvel", false); // some drivers take the port apart
    const QString port = DataSourceValue("Far", "Port");
    EXPECT_EQ(DataSourceValue("Far", "Server") + (port.isEmpty() ? port : u',' + port), "PAY01,1450");
    removedsn("Larkfield");
    removedsn("Larkfield");
    EXPECT_FALSE(db1->GetDSNList().contains("Larkfield"));
    EXPECT_EQ(IsolateNetworkMachineName("Payroll server (PAY01) "), "PAY01");
    EXPECT_EQ(IsolateNetworkMachineName("(local)"), "(local)");
    EXPECT_EQ(ProposedDataSourceName("PAY01", QString(40, 'x')).size(), 32);

    EXPECT_EQ(IsSqlOK(FFolder.path(), "korvel", "sa", 5, "Try-0ut"), 0);
    EXPECT_NE(IsSqlOK(FFolder.path(), "korvel", "sa", 5, "wrong"), 0);
}

TEST(GaugeTest, ScalesHoldTheirValue)
{
    EXPECT_EQ(BarScale(12, 10, 4).Maximum, 12);
    EXPECT_EQ(BarScale(0, 0, 0).Maximum, 1);
    const GaugeScale dial = DialScale(1, 3.7, 2);
    EXPECT_EQ(dial.Maximum, 4);
    EXPECT_EQ(dial.Divisions, 4);
    EXPECT_EQ(dial.SubDivisions, 4);
    EXPECT_EQ(DialScale(1, 250, 2).Divisions, 10);
}
} // namespace
