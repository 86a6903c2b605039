// The updater itself, with a program that doesn't end by itself and packages that write down what they were given.
#include "platform/system/Digest.h"
#include "support/VirtualDisplay.h"

#include <QFile>
#include <QTemporaryDir>
#include <QThread>
#include <gtest/gtest.h>

namespace
{
class UpdaterTest : public testing::Test
{
protected:
    UpdaterTest()
    {
        EXPECT_TRUE(QFile::copy("/bin/sleep", Folder.filePath("korvel")));
        Write("28-T0SETUP.EXE", "#!/bin/sh\necho \"$PWD $*\" > installed\n"
                                "printf '#!/bin/sh\\necho \"$*\" > started\\n' > korvel.new\n"
                                "chmod +x korvel.new && mv korvel.new korvel\n");
    }
    ~UpdaterTest() override
    {
        for (QProcess *process : {&Updater, &Program}) {
            process->kill();
            process->waitForFinished();
        }
    }
    void SetUp() override
    {
        if (const QString tool = VirtualDisplay::Missing(); !tool.isEmpty())
            GTEST_SKIP() << tool.toStdString() << " is not installed";
        ASSERT_TRUE(Display.Start());
    }
    void Write(const QString &name, const QByteArray &text)
    {
        QFile file(Folder.filePath(name));
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(text);
    }
    QString Read(const QString &name)
    {
        QFile file(Folder.filePath(name));
        return file.open(QIODevice::ReadOnly) ? QString::fromUtf8(file.readAll()).trimmed() : QString();
    }
    void StartUpdater(const QString &digest)
    {
        QProcessEnvironment environment = Display.Environment;
        environment.insert("KORVEL_UPDATE_MD5", digest);
        Updater.setProcessEnvironment(environment);
        Updater.start(KORVEL_BUILD_DIR "/bin/upd", {"--RWPATH=" + Folder.path() + '/', "--DIR=" + Folder.path(),
                                                    "--DLFILE=28-T0SETUP.EXE", "--VERSION=Korvel 28-T0"});
    }
    QTemporaryDir Folder;
    VirtualDisplay Display;
    QProcess Updater, Program;
};
} // namespace

TEST_F(UpdaterTest, WaitsForTheProgramOrEndsItAndInstalls)
{
    Program.start(Folder.filePath("korvel"), {"60"});
    ASSERT_TRUE(Program.waitForStarted());
    StartUpdater(Md5ForFile(Folder.filePath("28-T0SETUP.EXE")));
    ASSERT_TRUE(Display.Window("Korvel Update"));
    Display.Picture("updater");
    EXPECT_EQ(Read("installed"), "");

    const QString window = Display.ActiveWindow();
    // "End Korvel Now" asks first.
    Display.Keys({"alt+e"});
    for (int i = 0; i < 600 && Display.ActiveWindow() == window; ++i)
        QThread::msleep(50);
    Display.Picture("updater-question");
    Display.Keys({"alt+y"});
    EXPECT_TRUE(Program.waitForFinished());
    ASSERT_TRUE(Updater.waitForFinished());
    EXPECT_EQ(Updater.exitCode(), 0);
    EXPECT_EQ(Read("installed"), Folder.path() + " --DIR=" + Folder.path());
    for (int i = 0; i < 600 && Read("started").isEmpty(); ++i)
        QThread::msleep(50);
    EXPECT_EQ(Read("started"), "-NEWVERSION");
}

TEST_F(UpdaterTest, RunsOnlyThePackageThatWasChecked)
{
    for (const QString &digest : {QString(), Md5ForFile("/bin/sleep")}) {
        StartUpdater(digest);
        ASSERT_TRUE(Display.Window("Korvel Update"));
        Display.Picture("updater-refuses");
        Display.Keys({"Return"});
        ASSERT_TRUE(Updater.waitForFinished());
        EXPECT_EQ(Updater.exitCode(), 1);
        EXPECT_EQ(Read("installed"), "");
    }
}
