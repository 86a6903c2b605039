#pragma once

#include <QString>
#include <QStringList>

// The program's logs. Passwords and keys are masked before a statement reaches any of them.

void LogCmd(const QString &text); // to the last 1,250 lines in memory and, when it is on, to the command log
QStringList InternalLog();        // those lines
void StartCommandLog(const QString &fileName); // an empty name ends it
void StartTransactionLog(const QString &fileName);
bool LogsTransactions();
void LogTransaction(const QString &text); // with date and time
void LogTransactionLine(const QString &line);

// While the administration screen is open: computer and user. Statements that change something are then copied into
// HISTORY_SYSTEM_SM.
extern QString SERVER_ADMIN_LOGGING;

QString MaskSecrets(const QString &statement);   // "... Password = '***'"
QString MaskOptions(const QString &commandLine); // "-PASSWORD=********"
