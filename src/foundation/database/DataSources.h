#pragma once

#include "platform/Exception.h"

#include <QString>
#include <QStringList>

// The user's ODBC data sources: how a workstation reaches its databases.

// Makes one, or makes it anew. The server "(local)" is this computer.
void adddsn(const QString &dsname, const QString &machine, const QString &dbname, bool trusted);
void removedsn(const QString &dsname); // a missing one is no error

// A value of the user's data source of that name, else of the machine's; empty when there is none.
QString DataSourceValue(const QString &dsname, const QString &key);

// The part of a connection string that names the driver and the server.
QString ServerConnection(const QString &machine);
// A value as it stands in a connection string, where it cannot add further settings.
QString ConnectionValue(const QString &value);
bool EveryDriverTakes(const QString &value); // a password that one of them misreads would lock its user out

// "Payroll server (PAY01)", as networks list computers, is PAY01.
QString IsolateNetworkMachineName(const QString &text);

class ECannotFindNetwork : public Exception
{
    using Exception::Exception;
};

// The computers of the network that answer as database servers.
class TNetworkNeighborhood
{
public:
    static QStringList ListComputers(); // sorted
};
