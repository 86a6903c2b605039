#include "app/database/Logins.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QRandomGenerator>

QString PasswordFile::Find(const QString &login) const
{
    QString password;
    QFile file(FPath);
    if (file.open(QIODevice::ReadOnly | QIODevice::Text))
        for (const QString &line : QString::fromUtf8(file.readAll()).split(u'\n'))
            if (line.section(u'\t', 0, 0).compare(login, Qt::CaseInsensitive) == 0)
                password = line.section(u'\t', 1);
    return password;
}

void PasswordFile::Add(const QString &login, const QString &password) const
{
    QDir().mkpath(QFileInfo(FPath).path());
    QFile file(FPath);
    // The rights are set before the first password is written.
    if (!file.open(QIODevice::Append | QIODevice::Text) || !file.setPermissions(QFile::ReadOwner | QFile::WriteOwner) ||
        file.write((login + u'\t' + password + u'\n').toUtf8()) < 0)
        throw Exception(QStringLiteral("The first passwords cannot be kept in %1: %2").arg(FPath, file.errorString()));
}

QString NewPassword()
{
    // Without letters and digits that look alike. A capital, a small letter, a digit: what every server's rules ask
    // for.
    const QString capitals = QStringLiteral("ABCDEFGHJKLMNPQRSTUVWXYZ"),
                  small = QStringLiteral("abcdefghijkmnpqrstuvwxyz"), digits = QStringLiteral("23456789");
    const auto one = [](const QString &of) { return of[QRandomGenerator::system()->bounded(int(of.size()))]; };
    QString password;
    for (int group = 0; group < 3; ++group)
        password += QString(one(capitals)) + one(small) + one(small) + one(digits);
    return password;
}

int MakeLogins(TJexDatabase &database, const PasswordFile &passwords)
{
    const QStringList users = database.GetNColumnsToList(QStringLiteral(
        "SELECT User_ID FROM dbo.CFG_UserProfile WHERE Active = 1 AND User_ID <> 'SA' ORDER BY User_ID"));
    int made = 0;
    for (const QString &user : users) {
        const QString name = u'[' + QString(user).replace(u']', QStringLiteral("]]")) + u']';
        if (database.ExecuteCommand(Sql("SELECT name FROM master..syslogins WHERE name = ?", user)).isEmpty()) {
            QString password = NewPassword();
            passwords.Add(user, password);
            database.ExecuteCommand(QStringLiteral("CREATE LOGIN %1 WITH PASSWORD = %2, DEFAULT_DATABASE = [%3]")
                                        .arg(name, SqlValue(password).Text(), database.GetDatabaseName()));
            ++made;
        }
        if (database.ExecuteCommand(Sql("SELECT name FROM sysusers WHERE name = ?", user)).isEmpty()) {
            database.ExecuteCommand(QStringLiteral("CREATE USER %1 FOR LOGIN %1").arg(name));
            database.ExecuteCommand(Sql("EXEC sp_addrolemember 'KORVEL_USER', ?", user));
        }
    }
    return made;
}
