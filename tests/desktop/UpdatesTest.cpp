#include "desktop/workstation/Updates.h"

#include "foundation/Globals.h"
#include "foundation/database/DataSources.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/user/LoginSettings.h"
#include "platform/system/Digest.h"
#include "support/AgencyTest.h"

#include <QCoreApplication>
#include <QCryptographicHash>
#include <QFile>
#include <QProcess>
#include <QPushButton>

namespace
{
class UpdatesTest : public AgencyTest
{
protected:
    UpdatesTest()
    {
        ForceNoUpdates = false; // another test has cancelled one
        PutUpdater();
        SetBuilds(gKorvelBuild, gKorvelBuild);
        UseDataSource(); // the download makes a connection of its own
    }
    ~UpdatesTest() override
    {
        OtherUpdater.clear();
        CancelUpdateDownload();
        SetForcedPath({});
    }
    void SetBuilds(const QString &least, const QString &most)
    {
        for (const auto &[key, value] : {std::pair{"Korvel\\BuildMin", least}, {"Korvel\\BuildMax", most}})
            db1->ExecuteCommand(
                Sql("DELETE FROM JexSysConfig WHERE ConfigKey = ? INSERT INTO JexSysConfig (ConfigKey, ValueString) "
                    "VALUES (?, ?)",
                    key, key, value));
    }
    // A program package as the administrator stores it.
    void Store(const QString &md5 = {})
    {
        db1->ExecuteCommand(
            Sql("DELETE FROM JexSysWorkstationFiles WHERE OSFileName = ? "
                "INSERT INTO JexSysWorkstationFiles (OSFileName, BinaryImage, MD5Checksum) "
                "VALUES (?, CONVERT(varbinary(max), ?), ?)",
                Package, Package, QString::fromLatin1(Content),
                md5.isEmpty() ? QString::fromLatin1(QCryptographicHash::hash(Content, QCryptographicHash::Md5).toHex())
                              : md5));
    }
    QString UserFolder() const // other tests have theirs
    {
        SetForcedPath(Folder.path());
        return GetReadWritePathUser();
    }
    QByteArray Downloaded()
    {
        QFile file(File);
        return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    }
    // In the updater's place: writes down what it was given.
    void PutUpdater()
    {
        OtherUpdater = Folder.filePath("upd");
        QFile program(OtherUpdater);
        ASSERT_TRUE(program.open(QIODevice::WriteOnly));
        program.write("#!/bin/sh\nprintf '%s\\n' \"$@\" $KORVEL_UPDATE_MD5 > given.new && mv given.new given\n");
        program.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    }
    QStringList Given()
    {
        QFile file(UserFolder() + "given");
        for (int i = 0; i < 600 && !file.exists(); ++i)
            ProcessMessagesFor(50);
        return file.open(QIODevice::ReadOnly) ? QString::fromUtf8(file.readAll()).trimmed().split('\n') : QStringList();
    }
    QTemporaryDir Folder;
    const QString Package = "28-T0SETUP.EXE", File = UserFolder() + Package;
    const QByteArray Content = QByteArray("0123456789").repeated(4500);
};
} // namespace

TEST_F(UpdatesTest, OnlyBuildsThatTheDatabaseAcceptsGoOn)
{
    EXPECT_FALSE(UpdateKorvel(true, nullptr, *db1));
    EXPECT_EQ(TakeMessages(), "");
    SetBuilds("28-T0", "28-T0");
    EXPECT_TRUE(UpdateKorvel(true, nullptr, *db1));
    EXPECT_TRUE(TakeMessages().endsWith("to build 28-T0."));
    EXPECT_FALSE(UpdateKorvel(false, nullptr, *db1)) << "who is at work during an update can finish";
    EXPECT_EQ(TakeMessages(), "");
    SetBuilds("28-A0", "28-A1");
    EXPECT_TRUE(UpdateKorvel(true, nullptr, *db1));
    EXPECT_TRUE(TakeMessages().endsWith("to a build between 28-A0 and 28-A1."));
    SetBuilds("27-A0", "28-T0");
    EXPECT_TRUE(UpdateKorvel(true, nullptr, *db1));
    EXPECT_TRUE(TakeMessages().contains("'Plus' database"));
}

TEST_F(UpdatesTest, ARequiredPackageIsFetchedFromWhereItStopped)
{
    Store();
    SetBuilds("28-T0", "28-T0");
    QFile part(File + ".TMP");
    ASSERT_TRUE(part.open(QIODevice::WriteOnly));
    part.write(Content.left(30000));
    part.close();
    WhenModal([](TForm &prompt) { prompt.SetModalResult(mrOk); });
    EXPECT_TRUE(UpdateKorvel(true, nullptr, *db1));
    EXPECT_EQ(Downloaded(), Content);
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(Given(), (QStringList{"--RWPATH=" + UserFolder(), "--DIR=" + QCoreApplication::applicationDirPath(),
                                    "--DLFILE=" + Package, "--VERSION=" + gKorvelName + " 28-T0", Md5ForFile(File)}));
    EXPECT_EQ(db1->ExecuteCommand("SELECT TOP 1 Message FROM JexAutoUpdateLog"),
              QStringLiteral("28-T0SETUP.EXE: COMPLETE: RESUME [%1] (100%)").arg(gKorvelBuild));
    WhenModal([](TForm &prompt) { prompt.SetModalResult(mrCancel); });
    EXPECT_FALSE(UpdateKorvel(false, nullptr, *db1)); // "Let me finish what I'm doing"
}

TEST_F(UpdatesTest, OtherCopiesOfTheProgramAreClosedFirst)
{
    Store();
    SetBuilds("28-T0", "28-T0");
    for (const char *file : {"korvel", "GRID.INI", "GRID03.INI", "GridBrevanePlus.INI"})
        ASSERT_TRUE(QFile::copy(QCoreApplication::applicationDirPath() + u'/' + file, Folder.filePath(file)));
    QProcess other;
    other.start(Folder.filePath("korvel"), QStringList());
    ASSERT_TRUE(other.waitForStarted());
    WhenModal([&](TForm &prompt) {
        SavePicture(&prompt, "update-prompt");
        EXPECT_EQ(LayoutFaults(&prompt), "");
        WhenModal([&](TForm &dialog) {
            SavePicture(&dialog, "update-applications");
            EXPECT_EQ(LayoutFaults(&dialog), "");
            auto *proceed = dynamic_cast<QPushButton *>(Control(&dialog, "btnContinue"));
            EXPECT_FALSE(proceed->isEnabled());
            for (int i = 0; i < 20 && !proceed->isEnabled(); ++i) { // it may still be starting
                Click(&dialog, "btnCloseAll");
                other.waitForFinished(400);
                ProcessMessagesFor(100);
            }
            Click(proceed);
        });
        prompt.SetModalResult(mrOk);
    });
    EXPECT_TRUE(UpdateKorvel(true, nullptr, *db1));
    EXPECT_EQ(other.state(), QProcess::NotRunning);
    EXPECT_EQ(Given().size(), 5);
}

TEST_F(UpdatesTest, ADamagedPackageIsNeverInstalled)
{
    Store("00000000000000000000000000000000");
    SetBuilds("28-T0", "28-T0");
    WhenModal([](TForm &prompt) { prompt.SetModalResult(mrOk); });
    EXPECT_TRUE(UpdateKorvel(true, nullptr, *db1));
    EXPECT_TRUE(TakeMessages().startsWith("Automatic update failure."));
    EXPECT_FALSE(QFile::exists(File));
}

TEST_F(UpdatesTest, ANewerPackageComesWhileTheUserWorks)
{
    Store();
    SetBuilds(gKorvelBuild, "28-T0");
    db1->ExecuteCommand("DELETE FROM JexSysConfig WHERE ConfigKey = 'Korvel\\UpdaterWait' "
                        "INSERT INTO JexSysConfig (ConfigKey, ValueString) VALUES ('Korvel\\UpdaterWait', '0')");
    EXPECT_FALSE(UpdateKorvel(true, nullptr, *db1));
    for (int i = 0; i < 100 && Downloaded() != Content; ++i)
        ProcessMessagesFor(100);
    EXPECT_EQ(Downloaded(), Content);
    EXPECT_EQ(TakeMessages(), "");
}

// Back from a holiday: the package of the next update is there already, and the database doesn't accept it yet.
TEST_F(UpdatesTest, WhoIsBehindGetsABuildThatTheDatabaseAccepts)
{
    Store();
    db1->ExecuteCommand("INSERT INTO JexSysWorkstationFiles (OSFileName) VALUES ('28-S9SETUP.EXE')");
    SetBuilds("28-S9", "28-S9");
    const auto offered = [](const char *build) {
        return db1->Row(Sql("EXECUTE JexWKS_CLIENT_UPDATER_STATUS ?", build)).Text("OSFileName");
    };
    EXPECT_EQ(offered("28-S8"), "28-S9SETUP.EXE");
    EXPECT_EQ(offered("28-S9"), Package);
    EXPECT_EQ(offered("28-T0"), "");
}
