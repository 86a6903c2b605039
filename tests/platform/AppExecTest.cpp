#include "platform/system/AppExec.h"
#include "platform/TextTable.h"
#include "platform/system/Spreadsheet.h"
#include "support/StandIn.h"

#include <QFile>
#include <QTemporaryDir>
#include <QThread>

TEST(AppExec, WaitsForTheProgramsEnd)
{
    TAppExec program;
    program.ExeName = "sh";
    program.ExeParams = {"-c", "test \"$1\" = 'a \"b\" c' && exit 3", "sh", "a \"b\" c"};
    program.SetExePath("/tmp/");
    program.Wait = true;
    program.Execute();
    EXPECT_EQ(program.ExitCode(), 3);
    EXPECT_EQ(program.GetErrorString(), "");
    EXPECT_EQ(program.ExePath(), "/tmp");
}

TEST(AppExec, TellsWhyNothingStarted)
{
    for (const bool wait : {false, true}) {
        TAppExec program;
        program.ExeName = "no-such-program";
        program.Wait = wait;
        EXPECT_THROW(program.Execute(), EAppExecWinExec);
        EXPECT_EQ(program.GetErrorString(), "File 'no-such-program' was not found");
        program.SetExePath("/no/folder");
        EXPECT_THROW(program.Execute(), EAppExecChDir);
        program.Clear();
        EXPECT_EQ(program.GetErrorString(), "No execution");
    }
    TAppExec root;
    root.SetExePath("C:\\");
    EXPECT_EQ(root.ExePath(), "C:\\");
}

// People whose hours stand in the other half would get nothing.
TEST(AppExec, HalfASpreadsheetIsNone)
{
    const StandIn program({"soffice"},
                          "while [ \"$1\" != --outdir ]; do shift; done\n"
                          "printf 'Ann\\t40\\nBen' > \"$2/hours.csv\"\n"
                          "test $(ulimit -d) != unlimited && exit 137\n"); // a small sheet may unpack to a huge one
    TextTable cells;
    EXPECT_THROW(ReadWorksheet("hours.xlsx", {}, cells), Exception);
}

// The word processor is a script that starts the program itself.
TEST(AppExec, EndsWithAllThatItHasStarted)
{
    const QTemporaryDir folder;
    const auto runs = [&](const QString &name) {
        QFile id(folder.filePath(name)); // of the sleeper
        EXPECT_TRUE(id.open(QFile::ReadOnly));
        QFile command("/proc/" + QString::fromLatin1(id.readAll().trimmed()) + "/cmdline");
        return command.open(QFile::ReadOnly) && !command.readAll().isEmpty();
    };
    const auto ends = [&](const QString &name) {
        for (int i = 0; i < 3000 && runs(name); ++i)
            QThread::msleep(10);
        return !runs(name);
    };
    const auto sleeper = [&](const QString &name) {
        TAppExec program;
        program.ExeName = "sh";
        program.ExeParams = {"-c", "sleep 60 & echo $! > \"$1\"; wait", "sh", folder.filePath(name)};
        program.Wait = true;
        program.TimeLimit = 1;
        program.Start();
        while (QFile(folder.filePath(name)).size() == 0) // it has begun
            QThread::msleep(10);
        return program;
    };
    {
        TAppExec late = sleeper("late");
        const TAppExec givenUp = sleeper("given up");
        EXPECT_THROW(late.Await(), EAppExec);
        EXPECT_TRUE(ends("late"));
        EXPECT_TRUE(runs("given up"));
    }
    EXPECT_TRUE(ends("given up"));
}
