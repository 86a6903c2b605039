#include "app/database/Backup.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"

#include <QDir>

namespace
{
QString Statement(const char *text, const QString &database, const QString &folder, const QString &file)
{
    return QString::fromLatin1(text).arg(QString(database).replace(u']', QStringLiteral("]]")),
                                         SqlValue(QDir(folder).absoluteFilePath(file)).Text());
}

const auto Logins = QStringLiteral("logins.bak");

// SQL Server restores its own only when it was started for that. The next run of this tool makes what is missing.
bool HoldsLogins(TJexDatabase &database)
{
    return database.ExecuteCommand("SELECT CONVERT(nvarchar(50), SERVERPROPERTY('Edition'))") == u"Local Server";
}
} // namespace

void BackUp(TJexDatabase &database, const QString &name, const QString &folder)
{
    constexpr const char *statement = "BACKUP DATABASE [%1] TO DISK = %2 WITH INIT";
    QDir().mkpath(folder);
    database.ExecuteCommand(Statement(statement, name, folder, name + QStringLiteral(".bak")));
    if (HoldsLogins(database))
        database.ExecuteCommand(Statement(statement, QStringLiteral("master"), folder, Logins));
}

void Restore(TJexDatabase &database, const QString &name, const QString &folder)
{
    constexpr const char *statement = "RESTORE DATABASE [%1] FROM DISK = %2 WITH REPLACE";
    database.ExecuteCommand(Statement(statement, name, folder, name + QStringLiteral(".bak")));
    if (HoldsLogins(database) && QFile::exists(QDir(folder).absoluteFilePath(Logins)))
        database.ExecuteCommand(Statement(statement, QStringLiteral("master"), folder, Logins));
}
