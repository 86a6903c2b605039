#include "ledger/summary/AdjustmentBatch.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/Exception.h"

#include <QDate>

namespace
{
struct Leg {
    int Corporation, Department, Account, Subaccount;
    bool IsDebit;
};

// One journal entry; each corporation's legs agree by themselves.
void AddJournal(int batch, int batchCorporation, const char *table, int item, int reason, const QString &comment,
                Currency amount, const std::vector<Leg> &legs)
{
    if (std::ranges::any_of(legs, [](const Leg &leg) { return leg.Account <= 0; }))
        throw Exception(
            QString(
                "No batch can be made of the %1 of %2: it has no account on one side.\n\nPlease check the master reserve lines and the posting default GL-CORP-TO-CORP.")
                .arg(QLatin1String(table) == QLatin1String("GL_PENDING_TARNEL") ? "adjustment" : "transfer",
                     amount.ToString()));
    const QDate today = QDate::currentDate();
    const QString name = db1->ExecuteCommand(
                      Sql("SELECT Reason FROM AccountingSummaryAdjustmentReasons WHERE Reason_ID = ?", reason)),
                  description = (comment.isEmpty() ? name : name + " - " + comment).left(100);
    db1->ExecuteCommand(Sql("INSERT GL_PENDING_JOURNAL (batch_id, Description, Type, transaction_date, "
                            "reversing_date, reason_id) VALUES (?, ?, 'S', ?, ?, ?)",
                            batch, description, today, today, reason));
    const int journal = db1->GetIdentity().toInt();
    const bool oneCorporation =
        std::ranges::all_of(legs, [&](const Leg &leg) { return leg.Corporation == legs[0].Corporation; });
    for (const Leg &leg : legs)
        db1->ExecuteCommand(
            Sql("INSERT GL_PENDING_TRANSACTION (journal_id, Description, Account, Subaccount, Department, dr_amount, "
                "cr_amount, Corporation) VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
                journal, description, leg.Account, leg.Subaccount, leg.Department, leg.IsDebit ? amount : Currency(),
                leg.IsDebit ? Currency() : amount,
                oneCorporation && leg.Corporation == batchCorporation ? SqlValue(nullptr) : leg.Corporation));
    db1->ExecuteCommand(Sql("UPDATE ? SET gl_journal_pending = ? WHERE item_id = ?", SqlName(table), journal, item));
}
} // namespace

void MakeAdjustmentJournals(int batch)
{
    for (const char *table : {"GL_PENDING_TARNEL", "GL_PENDING_TARNEL_TRANSFER"})
        db1->ExecuteCommand(Sql("UPDATE ? SET gl_journal_pending = NULL WHERE batch_id = ?", SqlName(table), batch));
    db1->ExecuteCommand(Sql("DELETE FROM GL_PENDING_TRANSACTION "
                            "WHERE journal_id IN (SELECT journal_id FROM GL_PENDING_JOURNAL WHERE batch_id = ?) "
                            "DELETE FROM GL_PENDING_JOURNAL WHERE batch_id = ?",
                            batch, batch));
    const int corporation =
        db1->ExecuteCommand(Sql("SELECT Corporation FROM GL_PENDING_BATCH WHERE batch_id = ?", batch)).toInt();
    const auto amountOf = [](const QString &text) { return Currency(Decimal::FromText(text).value_or(0)); };

    // Its own account on one side, that of its reserve line or of the profit on the other.
    for (const QStringList &row : db1->GetRows(
             Sql("SELECT T.item_id, T.reason_id, T.comment, T.amount, T.is_debit, T.Corporation, T.department, "
                 "T.account, ISNULL(T.subaccount, 0), CASE T.is_reserve WHEN 1 THEN L.account "
                 "ELSE (SELECT MIN(account) FROM CodeAccountingSummaryClientReserve WHERE IsReserve = 0) END "
                 "FROM GL_PENDING_TARNEL T LEFT JOIN CodeAccountingSummaryClientReserve L ON L.Code = T.reserve_id "
                 "WHERE T.batch_id = ? ORDER BY T.item_id",
                 batch))) {
        const int client = row[5].toInt(), department = row[6].toInt();
        const bool isDebit = row[4] == u"1";
        AddJournal(batch, corporation, "GL_PENDING_TARNEL", row[0].toInt(), row[1].toInt(), row[2], amountOf(row[3]),
                   {{client, department, row[7].toInt(), row[8].toInt(), isDebit},
                    {client, department, row[9].toInt(), 0, !isDebit}});
    }

    // From line to line; between two corporations by the account that they settle with.
    const int between =
        db1->ExecuteCommand("SELECT Account FROM GL_POSTING_DEFAULT WHERE posting_id = 'GL-CORP-TO-CORP'").toInt();
    for (const QStringList &row :
         db1->GetRows(Sql("SELECT T.item_id, T.reason_id, T.comment, T.amount, T.is_debit, T.CorporationFrom, "
                          "T.DepartmentFrom, F.account, T.CorporationTo, T.DepartmentTo, L.account, T.is_external "
                          "FROM GL_PENDING_TARNEL_TRANSFER T "
                          "LEFT JOIN CodeAccountingSummaryClientReserve F ON F.Code = T.LineIDFrom "
                          "LEFT JOIN CodeAccountingSummaryClientReserve L ON L.Code = T.LineIDTo "
                          "WHERE T.batch_id = ? ORDER BY T.item_id",
                          batch))) {
        const bool isDebit = row[4] == u"1";
        const int to = row[8].toInt(), from = row[11] == u"1" ? row[5].toInt() : to;
        const int departmentFrom = row[6].toInt(), departmentTo = row[9].toInt();
        std::vector<Leg> legs = {{from, departmentFrom, row[7].toInt(), 0, isDebit},
                                 {to, departmentTo, row[10].toInt(), 0, !isDebit}};
        if (from != to) {
            legs.push_back({from, departmentFrom, between, 0, !isDebit});
            legs.push_back({to, departmentTo, between, 0, isDebit});
        }
        AddJournal(batch, corporation, "GL_PENDING_TARNEL_TRANSFER", row[0].toInt(), row[1].toInt(), row[2],
                   amountOf(row[3]), legs);
    }
}
