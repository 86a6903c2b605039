#pragma once

#include <QDate>
#include <QStringList>

// The rooms of the banks among themselves.

// An entry made by hand; 0 is a new one. The answer is its key, or 0 when nothing was saved.
int EditRegisterEntry(int registerKey, const QString &checkbook);

// Fills #register_entry and #register_detail and has GL_REGISTER_ADD write them; `after` may use their keys. The answer
// is the last one.
int WriteRegister(const QString &fill, const QString &after = {});

struct TCheckbookDetails {
    QString Branch, TaxGroup; // "PDX - Portland"
};
TCheckbookDetails CheckbookDetails(const QString &checkbook);

// The payees or memos of the last half year, to choose from: a statement with the newest of the entries that fit.
QString RecentTexts(const char *column, int count, const char *entries);

void PrintGLPaymentDepositReport(const QString &batch, const QString &checkbook, bool preview, QDate date);

void ImportBankStatement();    // a BAI2 file becomes entries of checkbooks
void ImportRegisterWorkbook(); // so does a spreadsheet

// Marks the checks of a bank's file as cleared in these checkbooks. False when the user gives up.
bool ImportPaidChecks(const QStringList &checkbooks);
