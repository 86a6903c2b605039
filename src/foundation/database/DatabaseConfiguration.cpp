#include "foundation/Hooks.h"
#include "foundation/database/Database.h"
#include "foundation/database/LockedThing.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SettingsAtOnce.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Cursor.h"
#include "platform/system/SysInfoFiles.h"

#include <QCoreApplication>
#include <QDir>
#include <QRegularExpression>
#include <algorithm>

QString TJexDatabase::ConfigSysReadString(TSetting setting)
{
    return ConfigSysReadNamed(setting);
}

QString TJexDatabase::ConfigSysReadNamed(const QString &setting)
{
    if (const SettingsAtOnce *read = SettingsAtOnce::Alive; read && &read->FDatabase == this)
        if (const auto known = read->FValues.constFind(setting.toUpper()); known != read->FValues.constEnd())
            return *known;
    return ExecuteCommand(Sql("EXECUTE JexConfigReadString ?", setting)).trimmed();
}

const SettingsAtOnce *SettingsAtOnce::Alive = nullptr;

SettingsAtOnce::SettingsAtOnce(TJexDatabase &database, const QString &beginning) : FDatabase(database)
{
    for (const TNamedRow &row : database.Rows(Sql("SELECT ConfigKey, ValueString FROM JexSysConfig "
                                                  "WHERE ConfigKey LIKE ? AND dbo.IsSecretKey(ConfigKey) = 0",
                                                  beginning + u'%')))
        FValues[row.Text("ConfigKey").toUpper()] = row.Text("ValueString").trimmed();
    FOuter = std::exchange(Alive, this);
}

SettingsAtOnce::~SettingsAtOnce()
{
    Alive = FOuter;
}

bool TJexDatabase::ConfigSysYesNo(TSetting setting)
{
    const QString value = ConfigSysReadString(setting).toUpper();
    return value == u"1" || value.startsWith(u'Y') || value.startsWith(u'T');
}

QStringList TJexDatabase::ConfigSysValueList(TSetting setting)
{
    static const QRegularExpression separator(QStringLiteral("[,\\-/;|]"));
    return ConfigSysReadString(setting).toUpper().remove(u' ').split(separator, Qt::SkipEmptyParts);
}

bool TJexDatabase::TrainingDatabase()
{
    return OKExecuteCommand(QStringLiteral(" SELECT DatabaseType FROM CFG_Configuration ")).toUpper() == u"T";
}

TEnumLoginMode TJexDatabase::LoginMode()
{
    return StringToLoginMode(ConfigSysReadString(Setting::LoginMode).toUpper());
}

bool TJexDatabase::UsingBranchSecurity()
{
    // Read once for each login. An empty key switches it on.
    if (!FFiltersBranches)
        FFiltersBranches = ConfigSysReadString(Setting::BranchFilter).compare(u"NONE", Qt::CaseInsensitive) != 0;
    return *FFiltersBranches && !(Hooks::IsFormOpen && Hooks::IsFormOpen(QStringLiteral("frmAdmin")));
}

QString TJexDatabase::ReadWritePathConfigUserDSN()
{
    const auto folder = [](const QString &name, const char *byDefault) {
        const QString text = name.trimmed().toUpper().replace(u'\\', u'_').replace(u'/', u'_');
        return (text.isEmpty() ? QString::fromLatin1(byDefault) : text) + u'/';
    };
    const QString path = TSysInfoFiles::GetPathKorvelWriteable() +
                         folder(Active() ? GetServerName() : QString(), "SQLSERVER") +
                         folder(Active() ? GetDatabaseName() : QString(), "DATABASE");
    QDir().mkpath(path);
    return path;
}

bool TJexDatabase::HasPrivilege(const QString &process)
{
    return ExecuteCommand(Sql("EXECUTE JexSYS_SecurityCheck ?", process)) == u"1";
}

bool TJexDatabase::DoesTableRowExist(const QString &table, const QString &whereClause)
{
    return !ExecuteCommand(QStringLiteral("SELECT TOP 1 1 FROM ") + SqlName(table).Text() + QStringLiteral(" WHERE ") +
                           whereClause)
                .isEmpty();
}

// --- Record locks ---

TLockHandle TJexDatabase::SQLCheckOut(const QString &tableName, const QString &rowId, int pauseSeconds, int attempts)
{
    const WaitCursor hourglass;
    const QString table = tableName.left(30);
    const QString id = rowId.trimmed().isEmpty() ? QStringLiteral("table") : rowId.left(50);
    for (int attempt = 1;; ++attempt) {
        const QString read =
            Sql("SELECT USER_ID, Lock_DateTime FROM CFG_LOCK WHERE (TABLE_NAME = ?) AND (ID = ?)", table, id);
        QString since = OKExecuteCommand(read, QStringLiteral("\t"));
        QString user = GetTabToken(since);
        if (user.isEmpty()) {
            // Another workstation may have been quicker since the question.
            if (TakeLock(table, id))
                return LockList.AddHandle(table, id);
            since = OKExecuteCommand(read, QStringLiteral("\t"));
            user = GetTabToken(since);
        }
        if (attempt == 1 && ExecuteCommand(Sql("EXECUTE LOCK_FREE_DEAD ?, ?", table, id)).toInt() > 0)
            continue;
        if (attempt >= attempts) {
            const QString when = FormatDateTime(QStringLiteral("h:nn AM/PM mmm d"),
                                                ReadDateTime(GetTabToken(since)).value_or(DateTime::Now()));
            const QString text = QStringLiteral("%1 is in use by %2 since %3.").arg(LockedThing(table, id), user, when);
            ShowText(text, mtInformation);
            throw ESQLError(text);
        }
        ProcessMessagesFor(pauseSeconds * 1000);
    }
}

bool TJexDatabase::TakeLock(const QString &table, const QString &id)
{
    return OKExecuteCommand(Sql("SET NOCOUNT ON INSERT INTO CFG_LOCK SELECT ?, ?, ?, 'R', ?, ?, NULL "
                                "WHERE NOT EXISTS (SELECT * FROM CFG_LOCK WITH (UPDLOCK, HOLDLOCK) "
                                "WHERE (TABLE_NAME = ?) AND (ID = ?)) SELECT @@ROWCOUNT",
                                GetHostID(), table, id, FUserName, DateTimeText(DateTime::Now()), table, id)) != u"0";
}

// The server gives the new connection another number, and may take the lost one for a living one yet: nobody is to be
// told that he himself uses his record.
void TJexDatabase::TakeLocksAgain(const QString &lostHost)
{
    if (!lostHost.isEmpty())
        ExecuteCommand(
            Sql("UPDATE CFG_LOCK SET Host_ID = ? WHERE Host_ID = ? AND User_ID = ?", GetHostID(), lostHost, FUserName));
    for (const TLockHandleInfo &lock : LockList.All())
        TakeLock(lock.FToken, lock.FKey);
}

void TJexDatabase::SQLCheckIn(const TLockHandle &lock)
{
    const auto info = LockList.GetHandle(lock);
    if (!info)
        return;
    const WaitCursor hourglass;
    ExecuteCommand(Sql("DELETE FROM CFG_LOCK WHERE (TABLE_NAME = ?) AND (ID = ?) AND (Host_ID = ?)", info->FToken,
                       info->FKey, GetHostID()));
    LockList.FreeHandle(lock);
}

RecordLock::~RecordLock()
{
    try {
        FDatabase.SQLCheckIn(FLock);
    } catch (const std::exception &) {
        // The server's error was shown; the lock goes at the latest with this program run.
    }
}
