#include "platform/system/SysInfo.h"

#include <QDir>
#include <QFile>
#include <QGuiApplication>
#include <QProcessEnvironment>
#include <QScreen>
#include <QStorageInfo>
#include <QSysInfo>
#include <QThread>
#include <QVersionNumber>

#ifdef Q_OS_UNIX
#include <pwd.h>
#include <unistd.h>
#endif

namespace
{
constexpr qint64 Megabyte = 1024 * 1024;

// The system's own tables: "MemTotal:   16384 kB", "model name : ...".
QString Fact(const char *table, const char *name)
{
    QFile file(QString::fromLatin1(table));
    if (file.open(QIODevice::ReadOnly))
        for (QByteArray line = file.readLine(); !line.isEmpty(); line = file.readLine())
            if (line.startsWith(name))
                return QString::fromUtf8(line.mid(line.indexOf(':') + 1)).trimmed();
    return {};
}

} // namespace

void TSysInfoMemory::Refresh()
{
    const auto bytes = [](const char *name) {
        return Fact("/proc/meminfo", name).section(u' ', 0, 0).toLongLong() * 1024;
    };
    const qint64 total = bytes("MemTotal:"), available = bytes("MemAvailable:");
    m_iLoad = total > 0 ? int(100 * (total - available) / total) : 0;
    m_iPhysicalTotal = ConvertInteger(total);
    m_iPhysicalAvailable = ConvertInteger(available);
    m_iSwapTotal = ConvertInteger(bytes("SwapTotal:"));
    m_iSwapAvailable = ConvertInteger(bytes("SwapFree:"));
}

qint64 TSysInfoMemory::ConvertInteger(qint64 bytes) const
{
    return m_eUnits == siMemoryUnitsMB ? (bytes + Megabyte - 1) / Megabyte : bytes;
}

void TSysInfoCPU::Refresh()
{
    m_sProcessorName = QSysInfo::currentCpuArchitecture();
    m_sProcessorTypeName = Fact("/proc/cpuinfo", "model name");
    m_iNumberOfProcessors = QThread::idealThreadCount();
#ifdef Q_OS_UNIX
    m_iPageSize = int(sysconf(_SC_PAGESIZE));
#endif
}

void TSysInfoDisplay::Refresh()
{
    const QScreen *screen = QGuiApplication::primaryScreen();
    const QSize size = screen ? screen->size() * screen->devicePixelRatio() : QSize(0, 0);
    m_iWidth = size.width();
    m_iHeight = size.height();
    m_iColorDepth = screen ? screen->depth() : 0;
}

QList<TSysInfoDisk> TSysInfoDisk::All()
{
    QList<TSysInfoDisk> disks;
    for (const QStorageInfo &volume : QStorageInfo::mountedVolumes())
        if (volume.isValid() && volume.isReady() && volume.bytesTotal() > 0)
            disks.append(TSysInfoDisk(volume.rootPath()));
    return disks;
}

void TSysInfoDisk::Refresh()
{
    if (m_sPath.isEmpty())
        m_sPath = QDir::rootPath();
    const QStorageInfo volume(m_sPath);
    m_sDrive = volume.rootPath();
    m_sType = QString::fromLatin1(volume.fileSystemType());
    m_bReadOnly = volume.isReadOnly();
    const auto converted = [this](qint64 bytes) { return ConvertInteger(std::max<qint64>(bytes, 0)); };
    m_iTotal = converted(volume.bytesTotal());
    m_iFree = converted(volume.bytesFree());
    m_iAvailable = converted(volume.bytesAvailable());
}

qint64 TSysInfoDisk::ConvertInteger(qint64 bytes) const
{
    return bytes >> (10 * m_eUnits); // each unit is 1024 of the one before
}

void TSysInfoWorkstation::Refresh()
{
    m_sComputerName = QSysInfo::machineHostName();
    m_sUsername = qEnvironmentVariable("USERNAME", qEnvironmentVariable("USER"));
#ifdef Q_OS_UNIX
    if (const passwd *entry = getpwuid(geteuid()))
        m_sUsername = QString::fromLocal8Bit(entry->pw_name);
#endif
    m_EnvironmentList = QProcessEnvironment::systemEnvironment().toStringList();
}

void TSysInfoOS::Refresh()
{
    const QString version = QSysInfo::kernelVersion();
    qsizetype end = 0;
    const QVersionNumber number = QVersionNumber::fromString(version, &end);
    m_sVersionName = QSysInfo::prettyProductName();
    m_sVersionNumber =
        QString::asprintf("%.5d.%.5d.%.5d", number.majorVersion(), number.minorVersion(), number.microVersion());
    m_sVersionCSD = end < version.size() ? version.mid(end) : QStringLiteral("(none)");
}

void TSysInfoThinClient::Refresh()
{
    FWinStationName = qEnvironmentVariable("SESSIONNAME");
    if (FWinStationName.isEmpty() && qEnvironmentVariableIsSet("XRDP_SESSION"))
        FWinStationName = QStringLiteral("RDP");
    FIsSessionICA = FWinStationName.contains(u"ICA", Qt::CaseInsensitive);
    FIsSessionRDP = FWinStationName.contains(u"RDP", Qt::CaseInsensitive);
    // A display of another machine is named "machine:0", one of this machine ":0".
    const QString display = qEnvironmentVariable("DISPLAY");
    FIsSessionRemote =
        FIsSessionICA || FIsSessionRDP ||
        (QGuiApplication::platformName() == u"xcb" && display.indexOf(u':') > 0 && !display.startsWith(u"unix:"));
}

const TSysInfo &G_SYSINFO()
{
    static const TSysInfo machine;
    return machine;
}

bool IsCitrixSession()
{
    return DebugCitrix || G_SYSINFO().m_ThinClient.FIsSessionICA;
}

bool IsTerminalServerSession()
{
    return G_SYSINFO().m_ThinClient.FIsSessionRDP;
}
