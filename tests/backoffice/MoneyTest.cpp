// What the whole back office stands on: the ledger's lines, the checkbooks' entries and the rules that hold after every
// step.
#include "support/Money.h"

#include "foundation/database/SqlText.h"
#include "support/AgencyTest.h"

namespace
{
class Money : public AgencyTest
{
protected:
    static QString Value(const QString &select) { return db1->ExecuteCommand(select); }
};

TEST_F(Money, HoldsInTheSampleAgency)
{
    ExpectMoneyHolds(*db1);
    EXPECT_GT(Value("SELECT COUNT(*) FROM GL_SUBLEDGER").toInt(), 1000);
}

TEST_F(Money, AnEventHasTwoSidesAndItsUndoTakesBoth)
{
    db1->ExecuteCommand(
        "INSERT INTO GL_POSTING_EXCEPTION (PRTaxGroupKey, Branch, old_account, new_account) "
        "VALUES ('LARK', 'PEO', 4000, 4100) SELECT * INTO #ledger_event FROM LEDGER_EVENT "
        "INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting, "
        "credit_posting, Amount, debit_account) "
        "VALUES ('AR', 1, 'X1', 'LARK', 'PEO', '3/1/2026 14:00', 'AR-RECEIVABLE', 'AR-SALES', 12.34, NULL), "
        "('AR', 1, 'X1', 'LARK', 'SPR', '3/1/2026', 'AR-RECEIVABLE', 'AR-SALES', 5, 1200) EXEC GL_SUBLEDGER_ADD");
    const QString lines = "SELECT Account, SUM(Amount) FROM GL_SUBLEDGER WHERE source_key = 'X1' GROUP BY Account "
                          "HAVING SUM(Amount) <> 0 ORDER BY Account";
    EXPECT_EQ(db1->GetRows(lines),
              (QList<QStringList>{{"1100", "12.3400"}, {"1200", "5.0000"}, {"4000", "-5.0000"}, {"4100", "-12.3400"}}));
    db1->ExecuteCommand("UPDATE GL_POSTING_DEFAULT SET Account = 4100 WHERE posting_id = 'AR-SALES' " // corrected
                        "EXEC GL_BATCH_PREPARE_SUBLEDGER 'AR', 'LARK', NULL, NULL, 'Sales', 1");
    EXPECT_EQ(db1->GetRows(lines), (QList<QStringList>{{"1100", "12.3400"}, {"1200", "5.0000"}, {"4100", "-17.3400"}}));

    db1->ExecuteCommand(
        "SELECT 'AR' AS module, 'X1' AS source_key, CONVERT(datetime, '2/1/2026') AS post_date INTO #ledger_undo "
        "EXEC GL_SUBLEDGER_UNDO");
    EXPECT_TRUE(db1->GetRows(lines).isEmpty());
    EXPECT_EQ(Value("SELECT COUNT(DISTINCT post_date) FROM GL_SUBLEDGER WHERE source_key = 'X1'"), "1")
        << "an undo was booked before the event";
}

TEST_F(Money, EntriesOfACheckbookGetTheirOwnKeys)
{
    const QList<QStringList> made = db1->GetRows(
        "SELECT * INTO #register_entry FROM REGISTER_ENTRY SELECT * INTO #register_detail FROM REGISTER_DETAIL "
        "INSERT INTO #register_entry (entry_id, CheckbookKey, Type, checkdate, CheckNumber, Amount, TAX_GROUP, "
        "branch_id) "
        "VALUES (9, 'PAYROLL', 'AR', '3/1/2026', '77', 30, 'LARK', 'SPR'), "
        "(4, 'PAYROLL', 'AP', '3/1/2026', '78', -5, 'LARK', 'PEO') "
        "INSERT INTO #register_detail (entry_id, branch_id, Amount) VALUES (9, 'SPR', 10), (9, 'PEO', 20) "
        "EXEC GL_REGISTER_ADD SELECT R.CheckNumber, R.Amount, R.AmountOriginal, D.branch_id, D.Amount "
        "FROM #register_entry E JOIN GL_CHECKBOOK_REGISTER R ON R.RegisterKey = E.RegisterKey "
        "JOIN GL_CHECKBOOK_REGISTER_DETAIL D ON D.checkbook_register_id = R.RegisterKey "
        "ORDER BY entry_id, D.branch_id DESC");
    EXPECT_EQ(made, (QList<QStringList>{{"000000000000078", "-5.0000", "5.0000", "PEO", "-5.0000"},
                                        {"000000000000077", "30.0000", "30.0000", "SPR", "10.0000"},
                                        {"000000000000077", "30.0000", "30.0000", "PEO", "20.0000"}}));
}

TEST_F(Money, ADepositPutsEachPaymentIntoTheCheckbook)
{
    db1->ExecuteCommand(
        "UPDATE AR_PAYMENT SET checkout_spid = @@SPID WHERE document_id IN ('PMT000000000003', 'PMT000000000001') "
        "EXEC AR_PAYMENT_DEPOSIT '" +
        InDays(3) + "'");
    EXPECT_EQ(Value("SELECT SUM(R.Amount - P.Amount) FROM GL_CHECKBOOK_REGISTER R "
                    "JOIN AR_PAYMENT P ON P.checkbook_register_id = R.RegisterKey AND RTRIM(P.document_id) = R.Memo"),
              "0.0000");
    ExpectMoneyHolds(*db1);
}

TEST_F(Money, LedgerBatchMarksItsLinesAndFreesThemWhenDeleted)
{
    const auto prepare = [] {
        return Value("DECLARE @batch int, @journal int "
                     "INSERT INTO GL_PENDING_BATCH (Description, Status, Source, Corporation, approved_user) "
                     "VALUES ('Test', 'A', 'PR', 1, 'PAULA') SET @batch = SCOPE_IDENTITY() "
                     "INSERT INTO GL_PENDING_JOURNAL (batch_id, Type, transaction_date, reversing_date) "
                     "VALUES (@batch, 'S', '3/1/2026', '4/1/2026') SET @journal = SCOPE_IDENTITY() "
                     "UPDATE GL_SUBLEDGER SET journal_pending = @journal WHERE module = 'PR' AND source_key = '1' "
                     "INSERT INTO GL_PENDING_TRANSACTION (journal_id, Department, Account, dr_amount, cr_amount) "
                     "SELECT @journal, 10, Account, CASE WHEN SUM(Amount) > 0 THEN SUM(Amount) ELSE 0 "
                     "END, CASE WHEN SUM(Amount) < 0 THEN -SUM(Amount) ELSE 0 END FROM GL_SUBLEDGER "
                     "WHERE journal_pending = @journal GROUP BY Account SELECT @batch");
    };
    db1->ExecuteCommand("EXEC GL_PENDING_BATCH_DELETE " + prepare());
    EXPECT_EQ(Value("SELECT COUNT(*) FROM GL_SUBLEDGER WHERE journal_pending IS NOT NULL"), "0");

    db1->ExecuteCommand("EXEC GL_BATCH_POST " + prepare());
    EXPECT_EQ(Value("SELECT COUNT(*) FROM GL_SUBLEDGER WHERE journal_posted IS NULL AND source_key = '1'"), "0");
    EXPECT_EQ(Value("SELECT SUM(dr_amount) FROM GL_TRANSACTION WHERE Account = 5000"), "1040.0000")
        << "an entry that is no reversing one was reversed";
    ExpectMoneyHolds(*db1);
}
} // namespace
