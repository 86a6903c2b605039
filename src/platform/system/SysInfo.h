#pragma once

#include "platform/system/WinList.h"

#include <QString>
#include <QStringList>

// What the program knows about the machine it runs on. Its folders are in TSysInfoFiles, other programs in
// TSysInfoApps.
//
// Every part is read when it is made, and again by Refresh. What the system does not tell is empty or 0. Facts that
// only one family of systems has (its editions and service packs, whom it is registered to) have no fields here.

enum TSysInfoMemoryUnits { siMemoryUnitsBytes, siMemoryUnitsMB };

class TSysInfoMemory
{
public:
    explicit TSysInfoMemory(TSysInfoMemoryUnits units = siMemoryUnitsMB) : m_eUnits(units) { Refresh(); }
    void Refresh();
    qint64 ConvertInteger(qint64 bytes) const; // into the units; a part of a megabyte counts as a whole one

    TSysInfoMemoryUnits m_eUnits;
    int m_iLoad = 0; // percent in use
    qint64 m_iPhysicalTotal = 0, m_iPhysicalAvailable = 0;
    qint64 m_iSwapTotal = 0, m_iSwapAvailable = 0;
};

class TSysInfoCPU
{
public:
    TSysInfoCPU() { Refresh(); }
    void Refresh();

    QString m_sProcessorName;     // of its architecture: "x86_64"
    QString m_sProcessorTypeName; // as its maker calls it
    int m_iNumberOfProcessors = 0;
    int m_iPageSize = 0; // bytes
};

class TSysInfoDisplay
{
public:
    TSysInfoDisplay() { Refresh(); }
    void Refresh();

    int m_iWidth = 0, m_iHeight = 0;
    int m_iColorDepth = 0; // bits for each pixel
};

enum TSysInfoDiskUnits { siDiskUnitsBytes, siDiskUnitsKB, siDiskUnitsMB, siDiskUnitsGB };

class TSysInfoDisk
{
public:
    explicit TSysInfoDisk(const QString &path = {}) : m_sPath(path) { Refresh(); }
    static QList<TSysInfoDisk> All();
    void Refresh();
    qint64 ConvertInteger(qint64 bytes) const; // into the units, whole ones only

    TSysInfoDiskUnits m_eUnits = siDiskUnitsMB;
    QString m_sPath;  // whose disk it is; without one the system's own
    QString m_sDrive; // where the disk begins
    QString m_sType;  // of its file system
    bool m_bReadOnly = false;
    qint64 m_iTotal = 0, m_iFree = 0;
    qint64 m_iAvailable = 0; // free for this user
};

class TSysInfoWorkstation
{
public:
    TSysInfoWorkstation() { Refresh(); }
    void Refresh();

    QString m_sComputerName;
    QString m_sUsername;           // under which the person has logged on to this machine
    QStringList m_EnvironmentList; // "NAME=value"
};

class TSysInfoOS
{
public:
    TSysInfoOS() { Refresh(); }
    void Refresh();

    QString m_sVersionName;   // "Debian GNU/Linux 12 (bookworm)"
    QString m_sVersionNumber; // "00006.00001.00000"
    QString m_sVersionCSD;    // what its maker has added to the number, "(none)" without it
};

// How the person sits in front of the program: at this machine, or at another one through a terminal service.
class TSysInfoThinClient
{
public:
    TSysInfoThinClient() { Refresh(); }
    void Refresh();

    QString FWinStationName; // "ICA-tcp#12", "RDP-Tcp#3", "Console"
    bool FIsSessionICA = false, FIsSessionRDP = false;
    bool FIsSessionRemote = false; // either of them, or any other way over the network
};

struct TSysInfo {
    TSysInfoCPU m_CPU;
    TSysInfoDisk m_Disk;
    TSysInfoDisplay m_Display;
    TSysInfoMemory m_Memory;
    TSysInfoOS m_OS;
    TSysInfoThinClient m_ThinClient;
    TSysInfoWorkstation m_Workstation;
    TWinList Windowlist1;
};
const TSysInfo &G_SYSINFO(); // as it was at the program's start

inline bool DebugCitrix = false; // to try the program's Citrix behaviour on an ordinary workstation
bool IsCitrixSession();
bool IsTerminalServerSession();
