#include "foundation/database/DataSources.h"

#include "foundation/services/Paths.h"
#include "platform/forms/Messages.h"
#include "platform/system/SysInfo.h"

#include <QElapsedTimer>
#include <QFile>
#include <QRegularExpression>

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <sql.h>

#include <odbcinst.h>

namespace
{
constexpr char DataSourceFile[] = "odbc.ini";

QString Value(const QString &section, const char *key, const char *file)
{
    char text[1024] = {};
    SQLGetPrivateProfileString(section.toUtf8().constData(), key, "", text, sizeof text, file);
    return QString::fromUtf8(text);
}

void Write(const QString &section, const char *key, const QString &value)
{
    if (!SQLWritePrivateProfileString(section.toUtf8().constData(), key, value.toUtf8().constData(), DataSourceFile))
        throw Exception(QStringLiteral("The data source %1 could not be saved.").arg(section));
}

QString MachineName(const QString &machine)
{
    const QString name = machine.trimmed();
    return name.compare(u"(LOCAL)", Qt::CaseInsensitive) == 0 ? G_SYSINFO().m_Workstation.m_sComputerName
                                                              : IsolateNetworkMachineName(name);
}

// This computer's own server is a driver that comes with the program. Others are reached by the one that is installed.
QString DriverFor(const QString &machine)
{
    const QString own = GetReadOnlyPathApplication();
    if (machine.startsWith(u'/') ||
        machine.compare(G_SYSINFO().m_Workstation.m_sComputerName, Qt::CaseInsensitive) == 0)
        for (const QString &file : {own + "libkorvelsql.so", own + "../lib/libkorvelsql.so"})
            if (QFile::exists(file))
                return file;
    char names[4096] = {};
    WORD length = 0;
    SQLGetInstalledDrivers(names, sizeof names, &length);
    QString other;
    for (const char *name = names; *name; name += qstrlen(name) + 1) {
        const QString driver = QString::fromUtf8(name);
        if (Value(driver, "Driver", "odbcinst.ini").contains(u"korvelsql")) // ./run gives it the other one's name
            continue;
        if (driver.contains(u"SQL Server", Qt::CaseInsensitive))
            return driver;
        if (driver.contains(u"FreeTDS", Qt::CaseInsensitive) || driver.contains(u"tds", Qt::CaseInsensitive))
            other = driver;
    }
    return other.isEmpty() ? QStringLiteral("SQL Server") : other;
}

// "PAY01,1450" or "PAY01", as the driver wants it: the open driver (TDS) is told the port apart, and always.
struct Address {
    QString Driver, Server, Port;
};
Address AddressOf(const QString &machine)
{
    const QString server = MachineName(machine), driver = DriverFor(server);
    if (driver.endsWith("libkorvelsql.so") && !server.startsWith(u'/'))
        return {driver, "(local)", {}}; // also after the computer gets another name
    if (!driver.contains(u"tds", Qt::CaseInsensitive) || server.contains(u'\\'))
        return {driver, server, {}};
    const QString port = server.section(u',', 1).trimmed();
    return {driver, server.section(u',', 0, 0), port.isEmpty() ? QStringLiteral("1433") : port};
}
} // namespace

void adddsn(const QString &dsname, const QString &machine, const QString &dbname, bool trusted)
{
    removedsn(dsname);
    const auto [driver, server, port] = AddressOf(machine);
    Write(dsname, "Driver", driver);
    Write(dsname, "Server", server);
    if (!port.isEmpty())
        Write(dsname, "Port", port);
    Write(dsname, "Database", dbname.trimmed());
    Write(dsname, "Trusted_Connection", trusted ? "Yes" : "No");
    Write(dsname, "Network", "dbmssocn");
    Write(dsname, "AnsiNPW", "No");
    Write(dsname, "Description", "Korvel Database Connection");
    Write(dsname, "QuotedID", "No");
}

void removedsn(const QString &dsname)
{
    SQLSetConfigMode(ODBC_USER_DSN);
    SQLWritePrivateProfileString(dsname.toUtf8().constData(), nullptr, nullptr, DataSourceFile);
    SQLSetConfigMode(ODBC_BOTH_DSN);
}

QString DataSourceValue(const QString &dsname, const QString &key)
{
    return Value(dsname, key.toUtf8().constData(), DataSourceFile);
}

QString ServerConnection(const QString &machine)
{
    const auto [driver, server, port] = AddressOf(machine);
    return QStringLiteral("DRIVER={%1};SERVER=%2;").arg(driver, ConnectionValue(server)) +
           (port.isEmpty() ? QString() : QStringLiteral("PORT=%1;").arg(ConnectionValue(port)));
}

static bool NeedsBraces(const QString &value)
{
    static const QRegularExpression unusual("^[{\\s]|;|\\s$");
    return value.contains(unusual);
}

// Some drivers end a value in braces at the first "}", whatever follows: without need there are none.
QString ConnectionValue(const QString &value)
{
    return NeedsBraces(value) ? u'{' + QString(value).replace(u'}', QLatin1String("}}")) + u'}' : value;
}

bool EveryDriverTakes(const QString &value)
{
    return !NeedsBraces(value) || !value.contains(u'}');
}

QString IsolateNetworkMachineName(const QString &text)
{
    const QString name = text.trimmed();
    return name.endsWith(u')') && !name.startsWith(u'(') ? name.mid(name.lastIndexOf(u'(') + 1).chopped(1).trimmed()
                                                         : name;
}

// Database servers answer a broadcast with "ServerName;PAY01;InstanceName;...".
QStringList TNetworkNeighborhood::ListComputers()
{
    const int network = socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK, 0);
    const int on = 1;
    sockaddr_in everybody{};
    everybody.sin_family = AF_INET;
    everybody.sin_port = htons(1434);
    everybody.sin_addr.s_addr = INADDR_BROADCAST;
    constexpr char question = 2;
    if (network < 0 || setsockopt(network, SOL_SOCKET, SO_BROADCAST, &on, sizeof on) ||
        sendto(network, &question, 1, 0, reinterpret_cast<sockaddr *>(&everybody), sizeof everybody) != 1) {
        if (network >= 0)
            close(network);
        throw ECannotFindNetwork(QStringLiteral("Cannot find network neighborhood"));
    }

    QStringList names;
    QElapsedTimer time;
    time.start();
    while (time.elapsed() < 1000) {
        char answer[65536];
        const auto length = recv(network, answer, sizeof answer, 0);
        if (length <= 0) {
            ProcessMessagesFor(20);
            continue;
        }
        const QStringList words = QString::fromLatin1(answer, length).split(u';');
        for (qsizetype i = 0; i + 1 < words.size(); ++i)
            if (words[i].endsWith(u"ServerName"))
                names << words[i + 1];
    }
    close(network);
    names.removeDuplicates();
    names.sort(Qt::CaseInsensitive);
    return names;
}
