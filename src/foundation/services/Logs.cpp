#include "foundation/services/Logs.h"

#include "platform/Exception.h"

#include <QDateTime>
#include <QFile>
#include <deque>
#include <mutex>

QString SERVER_ADMIN_LOGGING;

namespace
{
constexpr size_t LinesInMemory = 1250;

// Connections of other threads log too.
std::recursive_mutex Lock;
std::deque<QString> Lines;
QString CommandFile, TransactionFile; // empty while that log is off

QString Stamped(const QString &text)
{
    static time_t second;
    static QString stamp; // many lines fall into one second
    const time_t now = time(nullptr);
    if (now != second) {
        second = now;
        stamp = QDateTime::fromSecsSinceEpoch(now).toString(QStringLiteral("MM/dd/yy HH:mm:ss: "));
    }
    return stamp + text;
}

// Opened and closed for every line, so that a crash loses none and another program can read along.
void Append(const QString &fileName, const QString &line)
{
    QFile file(fileName);
    if (!file.open(QIODevice::Append | QIODevice::Text, QFile::ReadOwner | QFile::WriteOwner) ||
        file.write(line.toUtf8() + '\n') < 0 || !file.flush())
        throw Exception(QStringLiteral("The log file \"%1\" could not be saved: %2").arg(fileName, file.errorString()));
}

void Start(QString &log, const QString &fileName)
{
    const std::lock_guard lock(Lock);
    log = fileName;
}
} // namespace

void LogCmd(const QString &text)
{
    const std::lock_guard lock(Lock);
    const QString line = Stamped(text);
    Lines.push_back(line);
    if (Lines.size() > LinesInMemory)
        Lines.pop_front();
    if (!CommandFile.isEmpty())
        Append(CommandFile, line);
}

QStringList InternalLog()
{
    const std::lock_guard lock(Lock);
    return {Lines.begin(), Lines.end()};
}

void StartCommandLog(const QString &fileName)
{
    Start(CommandFile, fileName);
    LogCmd(QStringLiteral("Start Monitoring     - "));
}

void StartTransactionLog(const QString &fileName)
{
    Start(TransactionFile, fileName);
    LogTransaction(QStringLiteral("Start Monitoring     - "));
}

bool LogsTransactions()
{
    const std::lock_guard lock(Lock);
    return !TransactionFile.isEmpty();
}

void LogTransactionLine(const QString &line)
{
    const std::lock_guard lock(Lock);
    if (!TransactionFile.isEmpty())
        Append(TransactionFile, line);
}

void LogTransaction(const QString &text)
{
    const std::lock_guard lock(Lock);
    LogTransactionLine(Stamped(text));
}
