#include "platform/system/AppExec.h"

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
