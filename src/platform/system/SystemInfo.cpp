#include "platform/system/SystemInfo.h"

#include <QDir>
#include <QFile>
#include <QGuiApplication>
#include <QStorageInfo>
#include <QSysInfo>
#include <QThread>

#ifdef Q_OS_UNIX
#include <pwd.h>
#include <unistd.h>
#endif

namespace
{

bool DebugCitrix = false;

QByteArray FirstLine(const QString &fileName)
{
    QFile file(fileName);
    return file.open(QIODevice::ReadOnly) ? file.readLine().trimmed() : QByteArray();
}

// Terminal services name the way in which a session is connected: "ICA-tcp#12", "RDP-Tcp#3", "Console".
QString SessionName()
{
    const QString name = qEnvironmentVariable("SESSIONNAME").toUpper();
    return name.isEmpty() && qEnvironmentVariableIsSet("XRDP_SESSION") ? QStringLiteral("RDP") : name;
}

} // namespace

QString ComputerName()
{
    return QSysInfo::machineHostName();
}

QString NetworkUserName()
{
#ifdef Q_OS_UNIX
    if (const passwd *entry = getpwuid(geteuid()))
        return QString::fromLocal8Bit(entry->pw_name);
#endif
    return qEnvironmentVariable("USERNAME", qEnvironmentVariable("USER"));
}

QString OperatingSystem()
{
    return QSysInfo::prettyProductName();
}

QString SystemVersion()
{
    return QSysInfo::kernelVersion();
}

QString ProcessorArchitecture()
{
    return QSysInfo::currentCpuArchitecture();
}

int NumberOfProcessors()
{
    return QThread::idealThreadCount();
}

MemoryInfo SystemMemory()
{
    MemoryInfo memory;
    const std::pair<const char *, qint64 *> figures[] = {{"MemTotal:", &memory.TotalPhysical},
                                                         {"MemAvailable:", &memory.AvailablePhysical},
                                                         {"SwapTotal:", &memory.TotalSwap},
                                                         {"SwapFree:", &memory.AvailableSwap}};
    QFile file(QStringLiteral("/proc/meminfo"));
    if (!file.open(QIODevice::ReadOnly))
        return memory;
    for (const QByteArray &line : file.readAll().split('\n'))
        for (const auto &[name, figure] : figures)
            if (line.startsWith(name))
                *figure = line.simplified().split(' ').value(1).toLongLong();
    return memory;
}

QList<DriveInfo> Drives()
{
    constexpr qint64 megabyte = 1024 * 1024;
    QList<DriveInfo> drives;
    for (const QStorageInfo &volume : QStorageInfo::mountedVolumes())
        if (volume.isValid() && volume.isReady() && volume.bytesTotal() > 0)
            drives.append({volume.rootPath(), QString::fromLatin1(volume.fileSystemType()),
                           volume.bytesTotal() / megabyte, volume.bytesAvailable() / megabyte, volume.isReadOnly()});
    return drives;
}

QStringList RunningProcesses()
{
    QStringList processes;
    for (const QString &id : QDir(QStringLiteral("/proc")).entryList({QStringLiteral("[0-9]*")}, QDir::Dirs)) {
        const QString name = QString::fromLocal8Bit(FirstLine(QStringLiteral("/proc/%1/comm").arg(id)));
        if (!name.isEmpty())
            processes.append(name.leftJustified(40) + u' ' + id);
    }
    processes.sort(Qt::CaseInsensitive);
    return processes;
}

bool IsCitrixSession()
{
    return DebugCitrix || SessionName().contains(QLatin1String("ICA"));
}

bool IsTerminalServerSession()
{
    return SessionName().contains(QLatin1String("RDP"));
}

bool IsRemoteSession()
{
    // A display of another machine is named "machine:0", one of this machine ":0".
    const QString display = qEnvironmentVariable("DISPLAY");
    return IsCitrixSession() || IsTerminalServerSession() ||
           (QGuiApplication::platformName() == u"xcb" && display.indexOf(u':') > 0 &&
            !display.startsWith(QLatin1String("unix:")));
}

void SetDebugCitrix(bool on)
{
    DebugCitrix = on;
}
