#pragma once

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Currency.h"
#include "support/Money.h"

#include <gtest/gtest.h>

// The ledger, as a test about the books works with it.
namespace Books
{
inline void Do(const QString &statement)
{
    db1->ExecuteCommand(statement);
    ExpectMoneyHolds(*db1);
}
inline void Post(const QString &batch)
{
    ASSERT_NE(batch, "");
    Do("UPDATE GL_PENDING_BATCH SET Status = 'A', approved_user = 'PAULA' WHERE batch_id = " + batch +
       " EXEC GL_BATCH_POST " + batch);
}
// All that payroll, receivables, payables and banks have for it until a day.
inline void PostAll(const char *until)
{
    for (const char *book : {"PR", "AR", "AP", "CM"})
        if (const QString batch =
                db1->ExecuteCommand(QString("GL_BATCH_PREPARE_%1 '(ALL)', '1/1/2000', '%2', 'Month'").arg(book, until));
            !batch.isEmpty())
            Post(batch);
}
// Of the trial balance of a day; debits are positive. Account 0: all.
inline Currency Balance(int account, const char *day)
{
    Currency balance;
    for (const QStringList &row : db1->GetRows(Sql("EXEC RP_GL001 ?", day)))
        if (account == 0 || row[1].toInt() == account)
            balance +=
                Currency::FromText(row[3]).value_or(Currency()) - Currency::FromText(row[4]).value_or(Currency());
    return balance;
}
inline Currency Total(const QString &report, int column)
{
    Currency total;
    for (const QStringList &row : db1->GetRows(report))
        total += Currency::FromText(row[column]).value_or(Currency());
    return total;
}
inline Currency Sum(const QString &select)
{
    return Currency::FromText(db1->ExecuteCommand(select)).value_or(Currency());
}
// A document of the first supplier, approved.
inline void Payable(const char *type, const char *document, const QString &amount, const char *day,
                    const char *category = nullptr, const char *paidFrom = "NULL, NULL")
{
    const QString batch = db1->ExecuteCommand(QString("EXEC BATCH_ADD '%1', 'Month'").arg(type));
    const QString key = db1->ExecuteCommand(
        QString(
            "INSERT INTO AP_PENDING_DOCUMENT (batch_id, Vendor_ID, document_type, document_date, Amount, TAX_GROUP, "
            "branch_id, pay_checkbook, document_number) SELECT %1, MIN(Vendor_ID), '%2', '%3', %4, 'LARK', 'PEO', %5 "
            "FROM VendorAffiliated WHERE Classification = 'SUP' SELECT CONVERT(int, SCOPE_IDENTITY())")
            .arg(batch, document, day, amount, paidFrom));
    db1->ExecuteCommand("INSERT INTO AP_PENDING_DOCUMENT_DETAIL (document_id, branch_id, Amount, Category) VALUES (" +
                        key + ", 'PEO', " + amount +
                        Sql(", (SELECT Code FROM GL_CHECKBOOK_CATEGORY WHERE Description = ?))", category));
    Do("EXEC AP_BATCH_APPROVE " + batch);
}
} // namespace Books
