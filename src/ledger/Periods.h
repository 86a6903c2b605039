#pragma once

#include <QDate>
#include <QStringList>
#include <algorithm>

// An accounting period. Each of the four ledgers closes it by itself.
struct TGLPeriod {
    int PeriodNumber = 0;
    QString Name;
    QDate StartDate, EndDate;
    bool ARClosed = false, APClosed = false, GLClosed = false, PRClosed = false;

    int NumDaysInPeriod() const { return int(std::max<qint64>(StartDate.daysTo(EndDate) + 1, 0)); }
};

// What some periods of a company's year have that the ledger hasn't: "Payroll: 12".
QStringList WaitingForLedger(int corporation, int year, const QStringList &periods);
