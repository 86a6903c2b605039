#include "desktop/workstation/UpAdmin.h"

#include "foundation/database/DataSources.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/CommandLine.h"
#include "platform/system/Digest.h"
#include "support/AgencyTest.h"

#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QMouseEvent>
#include <QScopeGuard>

namespace
{
class UpAdminTest : public AgencyTest
{
protected:
    UpAdminTest() { UseDataSource(); } // scripts run on a connection of their own, made like the main one
    void Write(const QString &name, const QString &text)
    {
        QFile file(Folder.filePath(name));
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(text.toUtf8());
    }
    // A package of these files, with a true list of their digests.
    QString Package(const QList<std::pair<QString, QString>> &files)
    {
        QString list = "[00-00]\nBaseBuildRequired=*28-A0\n[28-T0]\n";
        for (const auto &[name, text] : files) {
            Write(name, text);
            list += QStringLiteral("%1=%2 *%1\n").arg(name, Md5ForFile(Folder.filePath(name)));
        }
        Write("files28.ini", list);
        return Folder.filePath("files28.ini");
    }
    QStringList Stored()
    {
        return db1->GetOneColumn(
            "SELECT OSFileName FROM JexSysWorkstationFiles WHERE OSFileName LIKE '%28-T0%' ORDER BY OSFileName", 1);
    }
    QTemporaryDir Folder;
    const QString Ok = "SELECT '$$ Script Check OK $$'\n";
    const UpdateStatus Quiet = [](const QString &) {};
};
} // namespace

TEST_F(UpAdminTest, APackageIsStoredAndItsScriptsBringTheDatabaseUpToDate)
{
    const auto package = UpdatePackage::Read(Package({{"E28-T0.pkg", QString(1500000, 'x')},
                                                      {"PreCheck.SQL", Ok},
                                                      {"E_Install.SQL", "CREATE TABLE NewInT0 (ID int)\nGO\n" + Ok},
                                                      {"C_Own.SQL", "INSERT INTO NewInT0 VALUES (1)\nGO\n" + Ok}}));
    EXPECT_EQ(package.Build, "28-T0");
    ASSERT_TRUE(UploadPackage(package, *db1, Quiet)) << TakeMessages().toStdString();
    EXPECT_EQ(Stored(), (QStringList{"28-T0SETUP.EXE", "SQL:C28-T0", "SQL:E28-T0"}));
    EXPECT_EQ(db1->ExecuteCommand(
                  "SELECT DATALENGTH(BinaryImage) FROM JexSysWorkstationFiles WHERE OSFileName = '28-T0SETUP.EXE'"),
              "1500000");
    EXPECT_EQ(NewestStoredBuild(*db1), "28-T0");

    // A second upload takes the place of the first.
    ASSERT_TRUE(UploadPackage(package, *db1, Quiet));
    EXPECT_EQ(Stored().size(), 3);

    EXPECT_TRUE(ApplyScripts(*db1, Quiet)) << TakeMessages().toStdString();
    EXPECT_EQ(db1->ExecuteCommand("SELECT COUNT(*) FROM NewInT0"), "1");
    EXPECT_FALSE(ApplyScripts(*db1, Quiet)); // the table is there already
    EXPECT_TRUE(TakeMessages().startsWith("The automatic update has failed."));
    DeleteStoredBuild("28-T0", *db1);
    EXPECT_TRUE(Stored().isEmpty());
}

TEST_F(UpAdminTest, NothingIsStoredOfADamagedOrUnfitPackage)
{
    const auto package = UpdatePackage::Read(
        Package({{"E28-T0.pkg", "program"}, {"PreCheck.SQL", "IF 1 = 0 " + Ok + "ELSE SELECT 'no'\n"}}));
    EXPECT_FALSE(UploadPackage(package, *db1, Quiet)); // its check says no
    Write("E28-T0.pkg", "another program");
    EXPECT_FALSE(UploadPackage(package, *db1, Quiet));
    EXPECT_TRUE(TakeMessages().contains("E28-T0.pkg is missing or damaged"));
    EXPECT_TRUE(Stored().isEmpty());
    Write("files28.ini", "[28-T0]\n1=00000000000000000000000000000000 *../../evil.sh\n");
    EXPECT_THROW(UpdatePackage::Read(Folder.filePath("files28.ini")), Exception);
}

TEST_F(UpAdminTest, TheScreenTellsWhatIsReady)
{
    db1->ExecuteCommand("INSERT INTO JexSysWorkstationFiles (OSFileName) VALUES ('SQL:E28-T0') "
                        "INSERT INTO JexAutoUpdateLog (ComputerName, Message) "
                        "VALUES ('FRONTDESK', '28-T0SETUP.EXE: BEGIN [28-S8] (40%)') DELETE FROM JexSysConfig "
                        "WHERE ConfigKey = 'Korvel\\BuildMin' INSERT INTO JexSysConfig (ConfigKey, ValueString) "
                        "VALUES ('Korvel\\BuildMin', '28-S8')");
    auto *form = MakeForm<TfrmUpAdmin>(*db1, true);
    form->Show();
    Serve();
    EXPECT_TRUE(form->lblStatus->text().startsWith("There is a new build (28-T0) ready for activation"));
    EXPECT_TRUE(form->btnApply->isEnabled());
    EXPECT_EQ(form->viewGridSQL->CellText("Workstation", 1), "FRONTDESK");
    SavePicture(form, "update-administration");
    EXPECT_EQ(LayoutFaults(form), "");
    WhenModal([](TForm &notice) { // without a name nothing is applied
        SavePicture(&notice, "update-notice");
        EXPECT_EQ(LayoutFaults(&notice), "");
        Click(&notice, "btnOK");
        EXPECT_TRUE(notice.Modal());
        Click(&notice, "btnCancel");
    });
    Click(form, "btnApply");
    EXPECT_FALSE(NewVersionLoaded());
    form->Free();
}

TEST_F(UpAdminTest, AnImpatientClickAppliesNothingTwice)
{
    db1->ExecuteCommand("EXECUTE JexConfigWriteString 'Korvel\\BuildMin', '28-S8'");
    ASSERT_TRUE(UploadPackage(UpdatePackage::Read(Package(
                                  {{"E28-T0.pkg", "program"},
                                   {"E_Install.SQL", "--$MSG Tables\nCREATE TABLE NewInT0 (ID int)\nGO\n"
                                                     "EXECUTE JexConfigWriteString 'Korvel\\BuildMin', '28-T0'\nGO\n" +
                                                         Ok}})),
                              *db1, Quiet));
    auto *form = MakeForm<TfrmUpAdmin>(*db1);
    form->Show();
    Serve();
    struct Impatient : QObject {
        bool eventFilter(QObject *, QEvent *event) override
        {
            if (event->type() == QEvent::EnabledChange && !std::exchange(HasClicked, true)) // it has begun
                for (const QEvent::Type type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease})
                    QCoreApplication::postEvent(Apply, new QMouseEvent(type, {5, 5}, Apply->mapToGlobal(QPointF(5, 5)),
                                                                       Qt::LeftButton, Qt::LeftButton, Qt::NoModifier));
            return false;
        }
        QWidget *Apply = nullptr;
        bool HasClicked = false;
    } impatient;
    impatient.Apply = form->btnApply;
    form->viewGridSQL->installEventFilter(&impatient);
    WhenModal([](TForm &notice) {
        Type(&notice, "edName", "Ruth");
        Click(&notice, "btnOK");
    });
    Click(form, "btnApply");
    Serve();
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_TRUE(impatient.HasClicked && form->lblSuccess->isVisible());
    form->Free();
}

TEST_F(UpAdminTest, TheCommandLineUpdatesWithoutAnybodyAtTheScreen)
{
    const auto reset = qScopeGuard([] { CLOptions = {}; });
    const auto run = [this] {
        WhenModal([](TForm &) {}); // it closes by itself
        EXPECT_EQ(MakeDialog<TfrmUpAdmin>(*db1)->ShowModal(), mrCancel);
        return TakeMessages();
    };
    db1->ExecuteCommand("INSERT INTO JexSysWorkstationFiles (OSFileName) VALUES ('SQL:E28-S9')");
    CLOptions.AutoDeployFromBetaSite = true;
    EXPECT_EQ(run(), ""); // not everybody may look for updates
    db1->ExecuteCommand("UPDATE CFG_UserProfile SET IsAutoUpdate = 1 WHERE User_ID = 'RUTH'");
    EXPECT_EQ(run(), "No update server is set in the system key \"Korvel\\Updates\\Server\".");
    EXPECT_EQ(StoredBuilds(*db1), QStringList{"28-S9"}); // better than none

    CLOptions.PackageUpdaterFilename =
        Package({{"E28-T0.pkg", "program"}, {"E_Install.SQL", "CREATE TABLE NewInT0 (ID int)\nGO\n" + Ok}});
    EXPECT_EQ(run(), "");
    EXPECT_EQ(db1->ExecuteCommand("SELECT COUNT(*) FROM NewInT0"), "0");
    EXPECT_EQ(StoredBuilds(*db1), QStringList{"28-T0"});
    EXPECT_TRUE(NewVersionLoaded());
}
