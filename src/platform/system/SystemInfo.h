#pragma once

#include <QString>
#include <QStringList>

// Facts about this machine, read from the system when asked for. What the system does not tell is empty or 0.

QString ComputerName();
QString NetworkUserName(); // the name under which the person has logged on to this machine
QString OperatingSystem(); // "Debian GNU/Linux 12 (bookworm)"
QString SystemVersion();   // of its kernel
QString ProcessorArchitecture();
int NumberOfProcessors();

struct MemoryInfo {
    qint64 TotalPhysical = 0; // all in kilobytes
    qint64 AvailablePhysical = 0;
    qint64 TotalSwap = 0;
    qint64 AvailableSwap = 0;
};
MemoryInfo SystemMemory();

struct DriveInfo {
    QString Root;
    QString Type; // of its file system
    qint64 Total = 0;
    qint64 Available = 0; // megabytes, for this user
    bool IsReadOnly = false;
};
QList<DriveInfo> Drives();

QStringList RunningProcesses(); // "name  id" each

// How the person sits in front of the program: at this machine, or at another one through a terminal service.
bool IsCitrixSession();
bool IsTerminalServerSession();
bool IsRemoteSession();       // either of them, or any other way over the network
void SetDebugCitrix(bool on); // to try the program's Citrix behaviour on an ordinary workstation
