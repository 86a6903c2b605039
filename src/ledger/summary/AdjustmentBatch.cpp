#include "ledger/summary/AdjustmentBatch.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "platform/Exception.h"

#include <QDate>

namespace
{
struct Leg {
    int Corporation, Department, Account, Subaccount;
    bool IsDebit;
    int Reserve = 0; // the line of the summary that it moves
};

// One journal entry; each corporation's legs agree by themselves.
void AddJournal(int batch, int batchCorporation, const char *table, int item, int reason, const QString &comment,
                Currency amount, const std::vector<Leg> &legs)
{
    if (std::ranges::any_of(legs, [](const Leg &leg) { return leg.Account <= 0; }))
        throw Exception(QString("No batch can be created because the %1 of %2 has no account on one side.\n\n"
                                "Please check the master reserve lines and the posting default GL-CORP-TO-CORP.")
                            .arg(QLatin1String(table) == QLatin1String("GL_PENDING_TARNEL") ? "adjustment" : "transfer",
                                 amount.ToString()));
    const QDate today = QDate::currentDate();
    const QString name = db1->ExecuteCommand(
                      Sql("SELECT Reason FROM AccountingSummaryAdjustmentReasons WHERE Reason_ID = ?", reason)),
                  description = (comment.isEmpty() ? name : name + " - " + comment).left(100);
    const int journal = db1->Insert(SqlInsert("GL_PENDING_JOURNAL", {{"batch_id", batch},
                                                                     {"Description", description},
                                                                     {"Type", "S"},
                                                                     {"transaction_date", today},
                                                                     {"reversing_date", today},
                                                                     {"reason_id", reason}}));
    const bool oneCorporation =
        std::ranges::all_of(legs, [&](const Leg &leg) { return leg.Corporation == legs[0].Corporation; });
    for (const Leg &leg : legs)
        db1->ExecuteCommand(
            SqlInsert("GL_PENDING_TRANSACTION",
                      {{"journal_id", journal},
                       {"Description", description},
                       {"Account", leg.Account},
                       {"Subaccount", leg.Subaccount},
                       {"Department", leg.Department},
                       {"dr_amount", leg.IsDebit ? amount : Currency()},
                       {"cr_amount", leg.IsDebit ? Currency() : amount},
                       {"reserve_id", leg.Reserve ? SqlValue(leg.Reserve) : SqlValue(nullptr)},
                       {"Corporation",
                        oneCorporation && leg.Corporation == batchCorporation ? SqlValue(nullptr) : leg.Corporation}}));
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

    // Its own account on one side, that of its reserve line or of the profit on the other.
    for (const TNamedRow &row : db1->Rows(Sql(
             "SELECT T.item_id, T.reason_id, T.comment, T.amount, T.is_debit, T.Corporation, T.department, "
             "T.account, ISNULL(T.subaccount, 0) AS subaccount, L.account AS other_account, L.Code AS line "
             "FROM GL_PENDING_TARNEL T LEFT JOIN CodeAccountingSummaryClientReserve L ON L.Code = CASE T.is_reserve "
             "WHEN 1 THEN T.reserve_id ELSE (SELECT MIN(Code) FROM CodeAccountingSummaryClientReserve "
             "WHERE IsReserve = 0) END WHERE T.batch_id = ? ORDER BY T.item_id",
             batch))) {
        const int client = int(row.Number("Corporation")), department = int(row.Number("department"));
        const bool isDebit = row.Flag("is_debit");
        AddJournal(batch, corporation, "GL_PENDING_TARNEL", int(row.Number("item_id")), int(row.Number("reason_id")),
                   row.Text("comment"), row.Money("amount"),
                   {{client, department, int(row.Number("account")), int(row.Number("subaccount")), isDebit},
                    {client, department, int(row.Number("other_account")), 0, !isDebit, int(row.Number("line"))}});
    }

    // From line to line; between two corporations by the account that they settle with.
    const int between =
        db1->ExecuteCommand("SELECT Account FROM GL_POSTING_DEFAULT WHERE posting_id = 'GL-CORP-TO-CORP'").toInt();
    for (const TNamedRow &row : db1->Rows(
             Sql("SELECT T.item_id, T.reason_id, T.comment, T.amount, T.is_debit, T.CorporationFrom, "
                 "T.DepartmentFrom, F.account AS AccountFrom, T.CorporationTo, T.DepartmentTo, L.account AS AccountTo, "
                 "T.LineIDFrom, T.LineIDTo, T.is_external "
                 "FROM GL_PENDING_TARNEL_TRANSFER T "
                 "LEFT JOIN CodeAccountingSummaryClientReserve F ON F.Code = T.LineIDFrom "
                 "LEFT JOIN CodeAccountingSummaryClientReserve L ON L.Code = T.LineIDTo "
                 "WHERE T.batch_id = ? ORDER BY T.item_id",
                 batch))) {
        const bool isDebit = row.Flag("is_debit");
        const int to = int(row.Number("CorporationTo")),
                  from = row.Flag("is_external") ? int(row.Number("CorporationFrom")) : to;
        const int departmentFrom = int(row.Number("DepartmentFrom")), departmentTo = int(row.Number("DepartmentTo"));
        std::vector<Leg> legs = {
            {from, departmentFrom, int(row.Number("AccountFrom")), 0, isDebit, int(row.Number("LineIDFrom"))},
            {to, departmentTo, int(row.Number("AccountTo")), 0, !isDebit, int(row.Number("LineIDTo"))}};
        if (from != to) {
            legs.push_back({from, departmentFrom, between, 0, !isDebit});
            legs.push_back({to, departmentTo, between, 0, isDebit});
        }
        AddJournal(batch, corporation, "GL_PENDING_TARNEL_TRANSFER", int(row.Number("item_id")),
                   int(row.Number("reason_id")), row.Text("comment"), row.Money("amount"), legs);
    }
}
