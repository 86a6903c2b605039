// The connection's own message log, the marks of slow statements, and the administration's history.
#include "foundation/database/Database.h"
#include "foundation/database/Row.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Logs.h"
#include "foundation/values/TextLib.h"

#include <QDateTime>
#include <QFile>
#include <algorithm>

void TJexDatabase::LogMessage(const QString &text, const Progress &label) const
{
    if (label)
        label(text);
    if (FLogFileName.isEmpty())
        return;
    QFile file(FLogFileName);
    const bool isNew = !file.exists();
    if (!file.open(QIODevice::Append | QIODevice::Text, QFile::ReadOwner | QFile::WriteOwner))
        throw Exception(
            QStringLiteral("The log file \"%1\" could not be saved: %2").arg(FLogFileName, file.errorString()));
    if (isNew)
        file.write("Log file created.\n");
    file.write((QDateTime::currentDateTime().toString(QStringLiteral("yyyy-MM-dd hh:mm:ssAP")) + QStringLiteral(" : ") +
                text + u'\n')
                   .toUtf8());
}

void TJexDatabase::LogFileAppend(const QString &fileName, const QString &heading) const
{
    if (FLogFileName.isEmpty() || !QFile::exists(FLogFileName) || !QFile::exists(fileName))
        return;
    QFile log(FLogFileName), added(fileName);
    if (!log.open(QIODevice::Append | QIODevice::Text, QFile::ReadOwner | QFile::WriteOwner))
        return;
    log.write("\n\n");
    if (!heading.isEmpty())
        log.write(heading.toUtf8() + '\n');
    if (added.open(QIODevice::ReadOnly | QIODevice::Text))
        while (!added.atEnd())
            log.write(added.readLine());
    else
        log.write("<NO OUTPUT>\n");
    log.write("\n\n");
}

void TJexDatabase::GetLoggingThreshold()
{
    if (FLoggingThreshold >= 100)
        return;
    try {
        FLoggingThreshold =
            unsigned(std::max(100, JexStrToInt(ConfigSysReadString(Setting::SQLServerLoggingThreshold))));
        FLoggingCharacter = ConfigSysReadString(Setting::SQLServerLoggingCharacter).left(1).trimmed();
    } catch (const std::exception &) {
        FLoggingThreshold = 0;
    }
    if (FLoggingCharacter.isEmpty())
        FLoggingCharacter = u'<';
}

QString TJexDatabase::SlowMarks(qint64 milliseconds) const
{
    if (FLoggingThreshold < 100 || milliseconds < FLoggingThreshold)
        return QStringLiteral("  ");
    return FLoggingCharacter.repeated(std::clamp<qint64>(milliseconds / FLoggingThreshold, 1, 100));
}

void TJexDatabase::DO_SERVER_ADMIN_LOGGING(const QString &statement)
{
    if (SERVER_ADMIN_LOGGING.isEmpty() || statement.trimmed().startsWith(u"SELECT ", Qt::CaseInsensitive))
        return;
    TRow row(*this, 16);
    row.InitializeSQL(Sql("IF EXISTS(SELECT * FROM SYSOBJECTS WHERE Name = 'HISTORY_SYSTEM_SM') "
                          "INSERT HISTORY_SYSTEM_SM(SERVERDATETIME, SMIDENTIFIER, SQLCOMMAND) VALUES(GETDATE(), ?, ?)",
                          SERVER_ADMIN_LOGGING, MaskSecrets(statement)));
    row.Finish();
}
