// The ledger: a big batch, a year's trial balance and a bank statement.
#include "Agency.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"

#include <benchmark/benchmark.h>

namespace
{
// On each of 250 days 100 departments of an account owe as many of another.
constexpr char Lines[] = R"(
SELECT TOP 250 ROW_NUMBER() OVER (ORDER BY PostalCode) AS N INTO #days FROM CodeGeoLocation
INSERT INTO GL_SUBLEDGER (module, batch_id, source_key, tax_group, branch_id, post_date, posting_id, Amount, Account, Subaccount)
SELECT 'PR', 900000, 'MANY', 'LARK', 'PEO', DATEADD(day, D.N, '1/1/2026'), 'PR-WAGES-DR', CASE S.Side WHEN 0 THEN 10.25 ELSE -10.25 END, CASE S.Side WHEN 0 THEN 6000 ELSE 2100 END, L.N
FROM #days D CROSS JOIN #days L CROSS JOIN (SELECT 0 AS Side UNION ALL SELECT 1) S WHERE L.N <= 100)";

void PrepareAndPostTransactions(benchmark::State &state)
{
    TJexDatabase database;
    ConnectToAgency(database);
    database.ExecuteCommand(Lines);
    for (auto _ : state) {
        const int batch =
            database.ExecuteCommand("EXEC GL_BATCH_PREPARE_PR '(ALL)', NULL, NULL, 'Many', 900000").toInt();
        database.ExecuteCommand(Sql("UPDATE GL_PENDING_BATCH SET Status = 'A', approved_user = 'PAULA' "
                                    "WHERE batch_id = ? EXEC GL_BATCH_POST ?",
                                    batch, batch));
    }
    if (database.ExecuteCommand("SELECT COUNT(*) FROM GL_TRANSACTION WHERE Description = 'Many'") != u"50000")
        state.SkipWithError("Not everything is posted.");
}
BENCHMARK(PrepareAndPostTransactions)->Unit(benchmark::kMillisecond)->Iterations(1);

void TrialBalanceOfAYear(benchmark::State &state) // with the transactions of the first
{
    TJexDatabase database;
    ConnectToAgency(database);
    for (auto _ : state)
        benchmark::DoNotOptimize(database.GetRows("EXEC RP_GL001 '12/31/2026'"));
}
BENCHMARK(TrialBalanceOfAYear)->Unit(benchmark::kMillisecond);

// The list, the ticks and the end.
void ReconcileEntries(benchmark::State &state)
{
    TJexDatabase database;
    ConnectToAgency(database);
    database.ExecuteCommand("INSERT INTO GL_CHECKBOOK_REGISTER (CheckbookKey, Type, checkdate, CheckNumber, PAYEE, "
                            "Amount) SELECT TOP 500 'OPERATING', 'M', '12/31/2026', 'MANY', 'Bank', -12.50 "
                            "FROM CodeGeoLocation");
    for (auto _ : state) {
        QStringList entries;
        for (const QStringList &row : database.GetRows("EXEC GRID_GL_CHECKBOOK_RECONCILE '2', '''OPERATING'''"))
            if (row[2].endsWith(u"MANY"))
                entries << row[11];
        database.ExecuteCommand("UPDATE GL_CHECKBOOK_REGISTER SET ReconcileStatus = 'C' WHERE RegisterKey IN (" +
                                entries.join(u',') + ')');
        database.ExecuteCommand("EXEC GL_FINISH_RECONCILE '''OPERATING''', 1");
    }
    if (database.ExecuteCommand("SELECT COUNT(*) FROM GL_CHECKBOOK_REGISTER "
                                "WHERE CheckNumber = 'MANY' AND ReconcileStatus = 'R'") != u"500")
        state.SkipWithError("Not everything is reconciled.");
}
BENCHMARK(ReconcileEntries)->Unit(benchmark::kMillisecond)->Iterations(1);
} // namespace
