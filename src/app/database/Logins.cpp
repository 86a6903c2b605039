#include "app/database/Logins.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Logins.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>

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
        throw Exception(QString("The first passwords could not be saved in %1: %2").arg(FPath, file.errorString()));
}

qint64 PasswordFile::Length() const
{
    return QFileInfo(FPath).size();
}

void PasswordFile::CutTo(qint64 length) const
{
    if (length == 0)
        QFile::remove(FPath);
    else if (length < Length())
        QFile::resize(FPath, length);
}

int MakeLogins(TJexDatabase &database, const PasswordFile &passwords, bool forOneLogin)
{
    const QStringList users = database.GetNColumnsToList(
        "SELECT User_ID FROM dbo.CFG_UserProfile WHERE Active = 1 AND User_ID <> 'SA' ORDER BY User_ID");
    int made = 0;
    for (const QString &user : users) {
        if (!HasLogin(database, user)) {
            QString password = passwords.Find(user); // of a run that was broken off
            if (password.isEmpty())
                passwords.Add(user, password = NewPassword());
            MakeLogin(database, user, password);
            if (forOneLogin)
                database.ExecuteCommand(
                    Sql("UPDATE dbo.CFG_UserProfile SET MustChangePassword = 1 WHERE User_ID = ?", user));
            ++made;
        }
        AdmitLogin(database, user);
    }
    // A database that came from another server has these users already, but tied to the logins there.
    database.ExecuteCommand("EXECUTE dbo.JexSYS_FIXUSERS 1");
    database.ExecuteCommand("EXECUTE dbo.SECURITY_ROLES");
    return made;
}
