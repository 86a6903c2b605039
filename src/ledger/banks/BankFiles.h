#pragma once

#include "foundation/values/Currency.h"

#include <QDate>
#include <QStringList>
#include <vector>

// What banks send: these read the files and know nothing of the database.

// A transaction of a cash-management report, version 2 (BAI2).
struct TBankTransaction {
    int Line;     // of the file, from 1
    QString Type; // "275"
    Currency Amount;
    QString FundsType, Account, BankReference, CustomerReference, Description;
    QDate AsOf;
};
struct TBankReport {
    QString Header, Trailer; // the whole lines
    int Lines = 0;
    std::vector<TBankTransaction> Transactions;
};
// Keeps the transactions of the given types. Raises Exception for a file that is no such report or not a whole one.
TBankReport ReadBankReport(const QByteArray &file, const QStringList &types);

// A check that the bank has paid: a line of fixed positions. The agency's setting says which layout, S or D.
struct TPaidCheck {
    QString Account, Number;
    Currency Amount;
    QString IssueDate; // "01/02/25"
};
std::vector<TPaidCheck> ReadPaidChecks(const QByteArray &file, const QString &layout);
