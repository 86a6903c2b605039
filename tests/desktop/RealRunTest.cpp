// The program itself on a virtual display with a window manager: from its start to its end by mouse and keys.
#include "platform/system/Processes.h"
#include "support/AgencyTest.h"
#include "support/VirtualDisplay.h"

#include <QDir>
#include <QElapsedTimer>
#include <QFile>
#include <QThread>

namespace
{
class RealRunTest : public AgencyTest
{
protected:
    RealRunTest()
    {
        Write("odbc.ini",
              QStringLiteral(
                  "[Archive]\nDriver=none\n\n[Larkfield]\nDriver=%1/lib/libkorvelsql.so\nServer=%2\nDatabase=korvel\n")
                  .arg(KORVEL_BUILD_DIR, FFolder.path()));
        QDir().mkpath(FFolder.filePath("own/Korvel"));
        Write("own/Korvel/WORK.ini", "[ShowTipAtStartup]\nRUTH=0\n");
        FDisplay.Environment.insert("ODBCINI", FFolder.filePath("odbc.ini"));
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
        FProgram.start(KORVEL_BUILD_DIR "/bin/korvel", {"-USER=RUTH", "-DSN=larkfield"});
        ASSERT_TRUE(Comes("Login to Korvel Brevane", "login"));
    }

    void Write(const QString &name, const QString &text) const
    {
        QFile file(FFolder.filePath(name));
        EXPECT_TRUE(file.open(QFile::WriteOnly));
        file.write(text.toUtf8());
    }

    // Waits until a window whose title begins with the text is the active one, and takes its picture. Of message boxes
    // it is another one than the last.
    bool Comes(const QString &title, const QString &picture)
    {
        QString window, active;
        const auto isThere = [&] {
            return title == Message ? window != FLast && (active == title || active == "Korvel Message")
                                    : active.startsWith(title);
        };
        QElapsedTimer time;
        for (time.start(); !isThere() && time.elapsed() < 20'000 * Slowness; QThread::msleep(50)) {
            window = FDisplay.ActiveWindow();
            active = FDisplay.Title(window);
        }
        const bool hasCome = isThere();
        FLast = window;
        QThread::msleep(500); // until it is painted
        FDisplay.Picture(QStringLiteral("run-%1-%2").arg(++FSteps, 2, 10, QLatin1Char('0')).arg(picture));
        if (!hasCome) {
            FProgram.waitForFinished(100);
            ADD_FAILURE() << "In front is \"" << active.toStdString() << "\". The program "
                          << (FProgram.state() == QProcess::Running          ? "runs: "
                              : FProgram.exitStatus() == QProcess::CrashExit ? "has crashed: "
                                                                             : "has ended: ")
                          << FProgram.readAllStandardError().toStdString();
        }
        return hasCome;
    }

    void CloseMainWindow() const
    {
        FDisplay.Tool("xdotool", {"search", "--name", "Today's date", "windowactivate", "--sync"});
        FDisplay.Keys({"alt+F4"});
    }

    static QString Locks() { return db1->ExecuteCommand("SELECT COUNT(*) FROM CFG_LOCK"); }

    static constexpr char Message[] = "Korvel"; // the title of message boxes
    VirtualDisplay FDisplay;
    QProcess FProgram;
    QString FLast; // the window that came last
    int FSteps = 0;
};

TEST_F(RealRunTest, ARecruitersDay)
{
    // A slip of the finger; the right password then replaces the wrong one.
    FDisplay.Type("slip", {"Return"});
    ASSERT_TRUE(Comes(Message, "refused"));
    FDisplay.Keys({"Return"});
    ASSERT_TRUE(Comes("Login to", "again"));
    FDisplay.Type(PasswordOf("RUTH"), {"Return"});
    ASSERT_TRUE(Comes("Korvel - Today's date", "main-window"));

    // A list on one of the role's tabs: Customer, Find.
    FDisplay.Keys({"alt+c", "Return"});
    FDisplay.Type("nor", {"Return", "Return"}); // finds and opens
    ASSERT_TRUE(Comes("Customer Master - Northfield", "customer"));
    EXPECT_NE(Locks(), "0");
    FDisplay.Keys({"Escape"});
    ASSERT_TRUE(Comes("Korvel - Today's date", "back"));

    // Lists as windows.
    FDisplay.Keys({"alt+e", "Return"});
    ASSERT_TRUE(Comes("Employee Lookup", "employees"));
    FDisplay.Keys({"Escape"});
    ASSERT_TRUE(Comes("Korvel - Today's date", "back"));
    FDisplay.Keys({"alt+m", "q"});
    ASSERT_TRUE(Comes("Quick Lookup", "quick-lookup"));
    FDisplay.Keys({"Escape"});
    ASSERT_TRUE(Comes("Korvel - Today's date", "back"));

    // Another role, which has the quick lookup on a tab: Miscellaneous leads there.
    FDisplay.Click(838, 37);
    FDisplay.Type("Ser", {"Return"});
    FDisplay.Click(50, 379);
    FDisplay.Keys({"q"});
    FDisplay.Type("harg", {"Return"});
    ASSERT_TRUE(Comes("Korvel - Today's date", "quick-lookup-tab"));
    FDisplay.Keys({"Down", "Return"});
    ASSERT_TRUE(Comes("Contact - Elena Hargrove", "record"));
    FDisplay.Keys({"Escape"});
    ASSERT_TRUE(Comes("Korvel - Today's date", "back"));

    // Another user.
    FDisplay.Click(1200, 239);
    ASSERT_TRUE(Comes("Login to", "another-user"));
    FDisplay.Type("owen", {"Tab"});
    FDisplay.Type(PasswordOf("OWEN"), {"Return"});
    ASSERT_TRUE(Comes("Korvel - Today's date", "owen"));

    // The end, with a change that isn't saved: first he stays, then he gives it up.
    FDisplay.Click(40, 183);
    FDisplay.Keys({"Return"});
    FDisplay.Type("nor", {"Return", "Return"}); // finds and opens
    ASSERT_TRUE(Comes("Customer Master - Northfield", "unsaved"));
    FDisplay.Type("X");
    CloseMainWindow();
    ASSERT_TRUE(Comes(Message, "save"));
    FDisplay.Keys({"Escape"});
    ASSERT_TRUE(Comes(Message, "leave"));
    FDisplay.Keys({"n"});
    ASSERT_TRUE(Comes("Customer Master - Northfield", "stays"));
    EXPECT_NE(FProgram.state(), QProcess::NotRunning);
    CloseMainWindow();
    ASSERT_TRUE(Comes(Message, "save"));
    FDisplay.Keys({"n"});
    EXPECT_TRUE(FProgram.waitForFinished());
    EXPECT_EQ(FProgram.exitCode(), 0);
    EXPECT_EQ(Locks(), "0");
}

TEST_F(RealRunTest, EndsWhenAnUpdateAsksForIt)
{
    RequestClose(FProgram.processId());
    EXPECT_TRUE(FProgram.waitForFinished());
    EXPECT_EQ(FProgram.exitCode(), 0);
}
} // namespace
