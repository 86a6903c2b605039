#include "platform/system/SysInfo.h"

#include "platform/system/Processes.h"
#include "platform/system/SysInfoFiles.h"

#include <QFileDialog>
#include <QTemporaryDir>
#include <QTimer>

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

TEST(SysInfoFiles, AFileThatIsNamedByADateGetsItsEnding)
{
    const QTemporaryDir folder;
    const std::pair<const char *, const char *> cases[] = {{"Checks 12.27.26", "Checks 12.27.26.csv"},
                                                           {"Checks", "Checks.csv"},
                                                           {"Checks.txt", "Checks.txt"},
                                                           {"DEPOSIT.001", "DEPOSIT.001"},
                                                           {"Acme v2.0 final", "Acme v2.0 final.csv"}};
    for (const auto &[name, expected] : cases) {
        QFileDialog dialog(nullptr, {}, folder.path());
        dialog.setOption(QFileDialog::DontUseNativeDialog);
        dialog.setAcceptMode(QFileDialog::AcceptSave);
        dialog.setDefaultSuffix("csv");
        dialog.selectFile(name);
        QTimer::singleShot(0, &dialog, &QDialog::accept);
        EXPECT_EQ(TSysInfoFiles::AskFileToSave(dialog), folder.filePath(expected));
    }
}

TEST(SysInfo, KnowsTheSession)
{
    const std::tuple<const char *, bool, bool> cases[] = {
        {"ica-tcp#0", true, false}, {"RDP-Tcp#3", false, true}, {"Console", false, false}};
    for (const auto &[name, isCitrix, isTerminal] : cases) {
        qputenv("SESSIONNAME", name);
        const TSysInfoThinClient session;
        EXPECT_EQ(session.FIsSessionICA, isCitrix) << name;
        EXPECT_EQ(session.FIsSessionRDP, isTerminal) << name;
        EXPECT_EQ(session.FIsSessionRemote, isCitrix || isTerminal) << name;
    }
    qunsetenv("SESSIONNAME");
}

TEST(SysInfo, CountsInItsUnits)
{
    const TSysInfoMemory memory;
    for (const auto &[bytes, megabytes] : {std::pair(0ll, 0), {1ll, 1}, {1048576ll, 1}, {1048577ll, 2}})
        EXPECT_EQ(memory.ConvertInteger(bytes), megabytes) << bytes;
    TSysInfoDisk disk;
    EXPECT_EQ(disk.ConvertInteger(1048575), 0);
    EXPECT_EQ(disk.ConvertInteger(1073741824), 1024);
    disk.m_eUnits = siDiskUnitsGB;
    EXPECT_EQ(disk.ConvertInteger(1073741824), 1);
}

TEST(SysInfo, TellsOfThisMachine)
{
    const TSysInfo &machine = G_SYSINFO();
    EXPECT_FALSE(machine.m_Workstation.m_sComputerName.isEmpty());
    EXPECT_FALSE(machine.m_Workstation.m_sUsername.isEmpty());
    EXPECT_GT(machine.m_Memory.m_iPhysicalTotal, machine.m_Memory.m_iPhysicalAvailable);
    EXPECT_GT(machine.m_Disk.m_iTotal, 0);
    EXPECT_GT(machine.m_Display.m_iColorDepth, 8);
    EXPECT_FALSE(RunningProcesses().filter("test_platform").isEmpty());
}
