#include "platform/system/SystemInfo.h"
#include "platform/system/SysInfoFiles.h"

#include <QTemporaryDir>

TEST(SysInfoFiles, BringsVersionsIntoAComparableForm)
{
    const std::pair<const char *, const char *> cases[] = {
        {"9.00.1399", "00009.00000.01399.00000"}, {"", "00000.00000.00000.00000"},
        {"1.2.3.4", "00001.00002.00003.00004"},   {"123456.1", "23456.00001.00000.00000"},
        {" 7 . 1", "00007.00001.00000.00000"},    {"1.2.3.4.", "00001.00002.00003.00004"},
    };
    for (const auto &[version, expected] : cases)
        EXPECT_EQ(TSysInfoFiles::VersionNormalize(version), expected) << version;
    EXPECT_THROW(TSysInfoFiles::VersionNormalize("1.2.3.4.5"), std::out_of_range);
    EXPECT_EQ(TSysInfoFiles::FileVersion("/missing"), "00000.00000.00000.00000");
}

TEST(SysInfoFiles, FollowsAForcedFolder)
{
    QTemporaryDir folder;
    TSysInfoFiles::SetForcedPath(folder.path());
    EXPECT_EQ(TSysInfoFiles::GetPathKorvelWriteable(), folder.path() + "/Korvel/");
    TSysInfoFiles::SetForcedPath({});
    EXPECT_EQ(TSysInfoFiles::PathFixup(""), "");
    EXPECT_EQ(TSysInfoFiles::PathFixup("/tmp "), "/tmp /");
}

TEST(SystemInfo, KnowsTheSession)
{
    const std::tuple<const char *, bool, bool> cases[] = {
        {"ica-tcp#0", true, false}, {"RDP-Tcp#3", false, true}, {"Console", false, false}};
    for (const auto &[name, isCitrix, isTerminal] : cases) {
        qputenv("SESSIONNAME", name);
        EXPECT_EQ(IsCitrixSession(), isCitrix) << name;
        EXPECT_EQ(IsTerminalServerSession(), isTerminal) << name;
        EXPECT_EQ(IsRemoteSession(), isCitrix || isTerminal) << name;
    }
}

TEST(SystemInfo, TellsOfThisMachine)
{
    EXPECT_FALSE(ComputerName().isEmpty());
    EXPECT_FALSE(NetworkUserName().isEmpty());
    EXPECT_GT(SystemMemory().TotalPhysical, SystemMemory().AvailablePhysical);
    EXPECT_FALSE(RunningProcesses().filter("test_platform").isEmpty());
}
