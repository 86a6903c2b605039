#include "foundation/database/Database.h"

#include "foundation/Hooks.h"
#include "foundation/database/DataSources.h"
#include "foundation/database/Odbc.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Logs.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Cursor.h"

#include <QCoreApplication>

TJexDatabase *db1 = nullptr;
unsigned DEFAULTQUERYTIMEOUT = 600;

namespace
{
constexpr int LoginSeconds = 15;         // some drivers would wait for minutes for a server that is away
constexpr int IntegratedSecurity = 1203; // an option of Microsoft's driver

constexpr auto LeastOdbc = u"03.50", LeastDriver = u"03.60.0319", LeastServer = u"07.00.0961";

QString LoginString(const QString &dataSource, const QString &user, const QString &password)
{
    return QStringLiteral("DSN=%1;UID=%2;PWD=%3;")
        .arg(ConnectionValue(dataSource), ConnectionValue(user), ConnectionValue(password));
}

// The driver versions that are compared belong to Microsoft's drivers; others count in their own way.
bool IsMicrosoftDriver(const QString &name)
{
    return name.contains(u"sqlsrv32", Qt::CaseInsensitive) || name.contains(u"sqlncli", Qt::CaseInsensitive) ||
           name.contains(u"msodbcsql", Qt::CaseInsensitive);
}

} // namespace

TJexDatabase::TJexDatabase() : FQueryTimeout(DEFAULTQUERYTIMEOUT)
{
    if (!SQL_SUCCEEDED(SQLAllocHandle(SQL_HANDLE_ENV, SQL_NULL_HANDLE, &FEnvironment)) ||
        !SQL_SUCCEEDED(SQLSetEnvAttr(FEnvironment, SQL_ATTR_ODBC_VERSION, SQLPOINTER(SQL_OV_ODBC3), 0)) ||
        !SQL_SUCCEEDED(SQLAllocHandle(SQL_HANDLE_DBC, FEnvironment, &FConnection)))
        throw Exception(QStringLiteral("The ODBC driver manager is not responding."));
    SetConnectOption(SQL_ATTR_LOGIN_TIMEOUT, LoginSeconds);
}

void TJexDatabase::Disconnect()
{
    if (FTransactionLevel > 0) { // the server rolls it back
        FTransactionLevel = 0;
        TransactionEnded();
    }
    if (FConnected) {
        SQLEndTran(SQL_HANDLE_DBC, FConnection, SQL_ROLLBACK);
        SQLDisconnect(FConnection);
    }
    FActive = FConnected = false;
}

TJexDatabase::~TJexDatabase()
{
    Disconnect();
    SQLFreeHandle(SQL_HANDLE_DBC, FConnection);
    SQLFreeHandle(SQL_HANDLE_ENV, FEnvironment);
}

void TJexDatabase::DSNConnect(const QString &dataSource, const QString &userName, const QString &password)
{
    FDataSource = dataSource;
    FUserName = userName;
    FPassword = password;
    DriverConnect(LoginString(dataSource, userName, password));
    if (FE2K && FEarlyError == 0)
        ExecuteCommand(QStringLiteral("JexWKS_CLIENT_DBCONNECT"));
    FConnectAgain = [this] { DSNConnect(FDataSource, FUserName, FPassword); };
}

void TJexDatabase::ConnectSADSN(const QString &dataSource, const QString &password)
{
    FDataSource = dataSource;
    FUserName = QStringLiteral("sa");
    FPassword = password;
    // A data source of Windows logins would let anybody in, whatever the password.
    DriverConnect(LoginString(dataSource, FUserName, password) + QStringLiteral("Trusted_Connection=No;"));
    if (FEarlyError == 0)
        OKExecuteCommand(QStringLiteral("USE master"));
}

void TJexDatabase::ConnectTrusted(const QString &server, const QString &appName, const QString &database)
{
    FAppName = appName;
    FIsTrusted = true;
    DriverConnect(ServerConnection(server.isEmpty() ? QStringLiteral("(local)") : server) +
                      QStringLiteral("Trusted_Connection=Yes;DATABASE=%1;")
                          .arg(database.isEmpty() ? QStringLiteral("master") : ConnectionValue(database)),
                  true);
    if (database.isEmpty())
        return;
    if (FE2K && FEarlyError == 0)
        ExecuteCommand(QStringLiteral("JexWKS_CLIENT_DBCONNECT"));
    FConnectAgain = [=, this] { ConnectTrusted(server, appName, database); };
}

// A server that was restarted, a cable, a computer that slept: whoever has typed for half an hour goes on working. Not
// within a transaction, whose first half is undone, nor while the rows of another statement are read. After a pause it
// asks whether the server is still there, so that a night's sleep fails no command.
void TJexDatabase::ReplaceLostConnection()
{
    constexpr qint64 PauseMilliseconds = 10'000;
    if (!FConnectAgain || FTransactionLevel > 0 || FStatements > 0 || FNeeded > 0)
        return;
    if (!FLost && FSinceStatement.isValid() && FSinceStatement.restart() > PauseMilliseconds)
        try {
            const QuietErrors quiet(*this);
            FirstValue(QStringLiteral("SELECT 1"), 34);
        } catch (const Exception &) { // it is lost
        }
    FSinceStatement.start();
    if (!FLost)
        return;
    if (!ConnectsAgain())
        TellOfLostConnection();
    if (this == db1 && Hooks::ConnectionReplaced)
        Hooks::ConnectionReplaced();
}

bool TJexDatabase::ConnectsAgain()
{
    constexpr qint64 PauseMilliseconds = 3000; // what ends without an answer doesn't wait for another one
    if (FSinceNoAnswer.isValid() && FSinceNoAnswer.elapsed() < PauseMilliseconds)
        return false;
    const WaitCursor hourglass;
    const QuietErrors quiet(*this);
    try {
        FLost = false;
        const auto connect = FConnectAgain; // which is replaced meanwhile
        const QString lost = FHostID;
        connect();
        if (this == db1)
            TakeLocksAgain(lost);
        FSinceNoAnswer.invalidate();
    } catch (const Exception &) {
        FLost = true;
        FSinceNoAnswer.start();
    }
    return !FLost;
}

void TJexDatabase::SetActive(bool active)
{
    if (active == FActive)
        return;
    if (active)
        DriverConnect(LoginString(FDataSource, FUserName, FPassword));
    else
        FActive = false;
}

void TJexDatabase::DriverConnect(const QString &connectionString, bool trustedAllowed, bool noMessages)
{
    Disconnect();
    FHostID.clear();

    QString settings = connectionString;
    if (!FAppName.trimmed().isEmpty())
        settings += QStringLiteral("APP=") + ConnectionValue(FAppName.trimmed()) + u';';
    FEarlyError = 1;
    SQLWCHAR completed[1025];
    SQLSMALLINT length = 0;
    const int code = SQLDriverConnectW(FConnection, nullptr, Wide(settings), SQLSMALLINT(settings.size()), completed,
                                       std::size(completed), &length, SQL_DRIVER_NOPROMPT);
    FEarlyError = 2;
    if (!SQL_SUCCEEDED(code)) {
        CheckODBCError();
        // Where there is no driver to ask, the reason is a mere remark: its file can't be opened.
        SQLWCHAR state[6] = {}, remark[1000] = {};
        SQLGetDiagRecW(SQL_HANDLE_DBC, FConnection, 1, state, nullptr, remark, std::size(remark), nullptr);
        throw ESQLError("The database is not responding.\n\n" + FromWide(remark, SQL_NTS));
    }
    FConnected = true;
    if (!VersionsSuffice(trustedAllowed, noMessages || FNoLoginErrorDisplay))
        return;

    // The settings that every statement of the system is written for. A login may have a language with dates of its
    // own, some drivers leave it to the server to cut long texts and pictures, and only some heed a data source that
    // lets queries of the agency write "texts" like this. A text too long for its column and a number too large are
    // errors, and never stored cut off or as nothing.
    for (const char *setting :
         {"IF @@LANGUAGE <> 'us_english' SET LANGUAGE us_english", "SET TEXTSIZE 2147483647 SET QUOTED_IDENTIFIER OFF",
          "SET ANSI_WARNINGS, XACT_ABORT ON"})
        ExecuteCommand(QString::fromLatin1(setting));
    // Servers to come may refuse these. Procedures don't depend on them.
    for (const char *setting : {"SET ANSI_NULLS OFF", "SET CONCAT_NULL_YIELDS_NULL OFF"})
        try {
            const QuietErrors quiet(*this);
            ExecuteCommand(QString::fromLatin1(setting));
        } catch (const ESQLError &) { // it stands in the log
        }
    FActive = true;
    FFiltersBranches.reset();
    FEarlyError = 0;
}

bool TJexDatabase::VersionsSuffice(bool trustedAllowed, bool silent)
{
    const auto refuse = [&](unsigned earlyError, const QString &text) {
        FEarlyError = earlyError;
        Disconnect();
        if (silent)
            return false;
        ShowText(text, mtError);
        throw ESQLError(text);
    };

    SQLUINTEGER integrated = 0;
    if (!SQL_SUCCEEDED(SQLGetConnectAttrW(FConnection, IntegratedSecurity, &integrated, SQL_IS_UINTEGER, nullptr)))
        integrated = 0;
    if (integrated && !trustedAllowed)
        return refuse(3, QStringLiteral("Korvel does not support Windows NT authentication.  Please check \r\n"
                                        "your Data Source (ODBC) configuration."));
    if (const QString odbc = GetInfoString(SQL_ODBC_VER); odbc < LeastOdbc)
        return refuse(
            4, QStringLiteral("A newer version of ODBC is needed.  The current version is %1 - version %2 is needed.")
                   .arg(odbc, LeastOdbc));
    const QString driver = GetInfoString(SQL_DRIVER_NAME), driverVersion = GetInfoString(SQL_DRIVER_VER);
    if (IsMicrosoftDriver(driver) && driverVersion < LeastDriver)
        return refuse(5, QStringLiteral("A newer version of the data source driver %1 is needed.\r\n"
                                        "The current version is %2 - version %3  is needed.")
                             .arg(driver, driverVersion, LeastDriver));
    const QString server = GetInfoString(SQL_DBMS_VER).trimmed();
    if (server < LeastServer)
        return refuse(6, QStringLiteral("A newer version of SQL Server is needed.\r\n"
                                        "The current version is %1 - version %2 is needed.")
                             .arg(server, LeastServer));
    return true;
}

void TJexDatabase::GetLoginInfo(const TJexDatabase &other)
{
    FUserName = other.FUserName;
    FPassword = other.FPassword;
    FDataSource = other.FDataSource;
}

QString TJexDatabase::ConnectUserID() const
{
    return Trusted.FActive ? QStringLiteral(" ") : FUserName;
}

QString TJexDatabase::GetInfoString(int code) const
{
    SQLWCHAR text[256] = {};
    SQLSMALLINT bytes = 0;
    if (!SQL_SUCCEEDED(SQLGetInfoW(FConnection, SQLUSMALLINT(code), text, sizeof text, &bytes)))
        CheckODBCError();
    return QString::fromUtf16(reinterpret_cast<const char16_t *>(text));
}

QString TJexDatabase::GetServerName() const
{
    const QString name = GetInfoString(SQL_SERVER_NAME); // some drivers don't know it
    return name.isEmpty() ? DataSourceValue(GetInfoString(SQL_DATA_SOURCE_NAME), QStringLiteral("Server")) : name;
}

QString TJexDatabase::GetDatabaseName() const
{
    return GetInfoString(SQL_DATABASE_NAME);
}

QString TJexDatabase::GetHostID()
{
    if (FHostID.isEmpty()) {
        // The named lock tells others that whoever locks records under this number lives: LOCK_FREE_DEAD.
        FHostID =
            ExecuteCommand(QStringLiteral("SET NOCOUNT ON DECLARE @holder nvarchar(40) "
                                          "SET @holder = 'Connection ' + CONVERT(nvarchar(10), @@SPID) "
                                          "EXECUTE sp_getapplock @holder, 'Exclusive', 'Session', 0 SELECT @@SPID"));
        GetLoggingThreshold();
    }
    return FHostID;
}

QStringList TJexDatabase::GetDSNList() const
{
    const WaitCursor hourglass;
    QStringList names;
    SQLWCHAR name[SQL_MAX_DSN_LENGTH + 1], description[256];
    SQLSMALLINT nameLength = 0, descriptionLength = 0;
    for (SQLUSMALLINT direction = SQL_FETCH_FIRST;
         SQL_SUCCEEDED(SQLDataSourcesW(FEnvironment, direction, name, std::size(name), &nameLength, description,
                                       std::size(description), &descriptionLength));
         direction = SQL_FETCH_NEXT) {
        const QString driver = FromWide(description, std::min<SQLSMALLINT>(descriptionLength, 255)).toUpper();
        for (const auto known : {u"SQL SERVER", u"SQL NATIVE CLIENT", u"FREETDS", u"TDSODBC", u"KORVEL"})
            if (driver.contains(known)) {
                names << FromWide(name, std::min<SQLSMALLINT>(nameLength, SQL_MAX_DSN_LENGTH));
                break;
            }
    }
    return names;
}

void TJexDatabase::SetConnectOption(int option, long long value)
{
    if (!SQL_SUCCEEDED(SQLSetConnectAttrW(FConnection, option, SQLPOINTER(value), SQL_IS_UINTEGER)))
        CheckODBCError();
}

DatabaseLayer::DatabaseLayer()
{
    db1 = new TJexDatabase;
}

DatabaseLayer::~DatabaseLayer()
{
    try {
        const QuietErrors quiet(*db1);
        if (db1->Active() && !db1->Lost())
            db1->ExecuteCommand(Sql("DELETE FROM CFG_Lock WHERE Host_ID = ?", db1->GetHostID()));
    } catch (const std::exception &) {
        // The connection is gone, and the program ends.
    }
    delete db1;
    db1 = nullptr;
    try {
        LogTransaction(QStringLiteral("End Monitoring       - "));
        LogCmd(QStringLiteral("End Monitoring       - "));
    } catch (const std::exception &) {
        // A full disk is no reason for the program not to end.
    }
    SERVER_ADMIN_LOGGING.clear();
}
