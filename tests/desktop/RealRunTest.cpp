// The program itself on a virtual display with a window manager: from its start to its end by mouse and keys.
#include "platform/system/Processes.h"
#include "support/AgencyTest.h"
#include "support/VirtualDisplay.h"

#include <QFile>
#include <QThread>

namespace
{
class RealRunTest : public AgencyTest
{
protected:
    RealRunTest()
    {
        QFile sources(FFolder.filePath("odbc.ini"));
        EXPECT_TRUE(sources.open(QFile::WriteOnly));
        sources.write(QStringLiteral("[Larkfield]\nDriver=%1/lib/libkorvelsql.so\nServer=%2\nDatabase=korvel\n")
                          .arg(KORVEL_BUILD_DIR, FFolder.path())
                          .toUtf8());
        FDisplay.Environment.insert("ODBCINI", sources.fileName());
        FDisplay.Environment.insert("XDG_DATA_HOME", FFolder.filePath("own"));
        FDisplay.Environment.insert("XDG_CONFIG_HOME", FFolder.filePath("own"));
    }
    ~RealRunTest() override
    {
        FProgram.kill();
        FProgram.waitForFinished();
    }
    void SetUp() override
    {
        if (const QString tool = VirtualDisplay::Missing(); !tool.isEmpty())
            GTEST_SKIP() << tool.toStdString() << " is not installed";
        ASSERT_TRUE(FDisplay.Start());
        FProgram.setProcessEnvironment(FDisplay.Environment);
        FProgram.start(KORVEL_BUILD_DIR "/bin/korvel", {"-USER=ADMIN"});
        ASSERT_TRUE(FDisplay.Window("Login to Korvel Brevane")) << Said();
    }
    std::string Said()
    {
        FProgram.waitForFinished(100);
        return "The program " + std::string(FProgram.state() == QProcess::Running ? "runs" : "has ended") + ": " +
               FProgram.errorString().toStdString() + "\n" + FProgram.readAllStandardError().toStdString();
    }

    VirtualDisplay FDisplay;
    QProcess FProgram;
};

TEST_F(RealRunTest, LogsInWorksAndEnds)
{
    FDisplay.Picture("run-1-login");
    QFile passwords(FFolder.filePath("first-passwords.txt"));
    ASSERT_TRUE(passwords.open(QFile::ReadOnly));
    for (const QByteArray &line : passwords.readAll().split('\n'))
        if (line.startsWith("ADMIN\t"))
            FDisplay.Tool("xdotool", {"type", "--delay", "30", QString::fromUtf8(line.mid(6))});
    FDisplay.Keys({"Return"});
    ASSERT_TRUE(FDisplay.Window("Today's date is"));
    FDisplay.Picture("run-2-main-window");

    // Employee, Find: by the menu's keys.
    FDisplay.Keys({"alt+e", "Return"});
    QThread::msleep(700);
    FDisplay.Picture("run-3-menu");

    FDisplay.Keys({"alt+F4"}); // the main window, or the screen in front of it
    FDisplay.Keys({"alt+F4"});
    EXPECT_TRUE(FProgram.waitForFinished(20'000));
    EXPECT_EQ(FProgram.exitCode(), 0);
    EXPECT_EQ(db1->ExecuteCommand("SELECT COUNT(*) FROM CFG_LOCK"), "0");
}

TEST_F(RealRunTest, EndsWhenAnUpdateAsksForIt)
{
    RequestClose(FProgram.processId());
    EXPECT_TRUE(FProgram.waitForFinished(10'000));
    EXPECT_EQ(FProgram.exitCode(), 0);
}
} // namespace
