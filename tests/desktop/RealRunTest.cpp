// The program itself on a virtual display with a window manager: from its start to its end by mouse and keys.
#include "foundation/SqlText.h"
#include "support/AgencyTest.h"

#include <QCoreApplication>
#include <QDir>
#include <QElapsedTimer>
#include <QFile>
#include <QProcess>
#include <QStandardPaths>
#include <QThread>
#include <filesystem>

namespace
{
class RealRunTest : public AgencyTest
{
protected:
    RealRunTest() : FEnvironment(QProcessEnvironment::systemEnvironment())
    {
        QFile sources(FFolder.filePath("odbc.ini"));
        EXPECT_TRUE(sources.open(QFile::WriteOnly));
        sources.write(QStringLiteral("[Larkfield]\nDriver=%1/lib/libkorvelsql.so\nServer=%2\nDatabase=korvel\n")
                          .arg(KORVEL_BUILD_DIR, FFolder.path())
                          .toUtf8());
        FEnvironment.insert("ODBCINI", sources.fileName());
        FEnvironment.insert("XDG_DATA_HOME", FFolder.filePath("own"));
        FEnvironment.insert("XDG_CONFIG_HOME", FFolder.filePath("own"));
        FEnvironment.remove("QT_QPA_PLATFORM");
    }
    ~RealRunTest() override
    {
        for (QProcess *process : {&FProgram, &FManager, &FDisplay}) {
            process->kill();
            process->waitForFinished();
        }
        std::filesystem::remove(FTrial);
    }

    // The server tells the number of the display that it has found free.
    bool StartDisplay()
    {
        FDisplay.start("Xvfb", {"-displayfd", "1", "-screen", "0", "1280x800x24", "-dpi", "96", "-nolisten", "tcp"});
        QByteArray number;
        while (!number.contains('\n')) {
            if (!FDisplay.waitForReadyRead(20'000))
                return false;
            number += FDisplay.readAllStandardOutput();
        }
        FEnvironment.insert("DISPLAY", ':' + QString::fromLatin1(number).trimmed());
        FManager.setProcessEnvironment(FEnvironment);
        FManager.start("openbox", QStringList());
        // A window that comes while the manager is still starting may never be shown.
        QElapsedTimer time;
        for (time.start(); time.elapsed() < 20'000; QThread::msleep(50))
            if (Tool("xprop", {"-root", "_NET_SUPPORTING_WM_CHECK"}).contains("window id"))
                return true;
        return false;
    }

    QString Tool(const QString &program, const QStringList &arguments) const
    {
        QProcess tool;
        tool.setProcessEnvironment(FEnvironment);
        tool.start(program, arguments);
        tool.waitForFinished();
        return QString::fromUtf8(tool.readAllStandardOutput());
    }

    // Waits for a window whose title holds the text, and for it to be painted.
    bool Window(const QString &title) const
    {
        QElapsedTimer time;
        for (time.start(); time.elapsed() < 40'000; QThread::msleep(50))
            if (!Tool("xdotool", {"search", "--onlyvisible", "--name", title}).isEmpty()) {
                QThread::msleep(500);
                return true;
            }
        Picture("run-stopped");
        return false;
    }
    std::string Said()
    {
        FProgram.waitForFinished(100);
        return "The program " + std::string(FProgram.state() == QProcess::Running ? "runs" : "has ended") + ": " +
               FProgram.errorString().toStdString() + "\n" + FProgram.readAllStandardError().toStdString();
    }
    void Keys(const QStringList &keys) const
    {
        Tool("xdotool", QStringList{"key", "--delay", "60"} + keys);
        QThread::msleep(300);
    }
    void Picture(const QString &name) const
    {
        QDir().mkpath(KORVEL_BUILD_DIR "/pictures");
        Tool("import", {"-window", "root", KORVEL_BUILD_DIR "/pictures/" + name + ".png"});
    }

    QProcessEnvironment FEnvironment;
    QProcess FDisplay, FManager, FProgram;
    std::filesystem::path FTrial;
};

TEST_F(RealRunTest, LogsInWorksAndEnds)
{
    for (const char *tool : {"Xvfb", "openbox", "xdotool", "import"})
        if (QStandardPaths::findExecutable(tool).isEmpty())
            GTEST_SKIP() << tool << " is not installed";
    ASSERT_TRUE(StartDisplay());
    FProgram.setProcessEnvironment(FEnvironment);
    // Under a name of its own: the tests of updates look for running programs.
    const std::filesystem::path program(KORVEL_BUILD_DIR "/bin/korvel");
    FTrial = program.string() + "-trial-" + std::to_string(QCoreApplication::applicationPid());
    std::filesystem::create_hard_link(program, FTrial);
    FProgram.start(QString::fromStdString(FTrial.string()), {"-USER=ADMIN"});

    ASSERT_TRUE(Window("Login to Korvel Brevane")) << Said();
    Picture("run-1-login");
    QFile passwords(FFolder.filePath("first-passwords.txt"));
    ASSERT_TRUE(passwords.open(QFile::ReadOnly));
    for (const QByteArray &line : passwords.readAll().split('\n'))
        if (line.startsWith("ADMIN\t"))
            Tool("xdotool", {"type", "--delay", "30", QString::fromUtf8(line.mid(6))});
    Keys({"Return"});
    ASSERT_TRUE(Window("Today's date is"));
    Picture("run-2-main-window");

    // Employee, Find: by the menu's keys.
    Keys({"alt+e", "Return"});
    QThread::msleep(700);
    Picture("run-3-menu");

    Keys({"alt+F4"}); // the main window, or the screen in front of it
    Keys({"alt+F4"});
    EXPECT_TRUE(FProgram.waitForFinished(20'000));
    EXPECT_EQ(FProgram.exitCode(), 0);
    EXPECT_EQ(db1->ExecuteCommand("SELECT COUNT(*) FROM CFG_LOCK"), "0");
}
} // namespace
