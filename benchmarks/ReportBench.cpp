// A thousand checks and invoices, from the database to pages, to the first look and to one PDF.
#include "Agency.h"
#include "foundation/database/Database.h"
#include "platform/forms/Form.h"
#include "platform/forms/PrintPreview.h"
#include "reports/reports.h"

#include <QTemporaryDir>
#include <benchmark/benchmark.h>
#include <malloc.h>

namespace
{
constexpr char Rows[] = R"(
SELECT TOP 1000 ROW_NUMBER() OVER (ORDER BY PostalCode) AS N INTO #new_number FROM CodeGeoLocation
INSERT INTO AR_INVOICE (DocumentKey, BATCHKEY, BillingProfileKey, CustomerKey, PRTaxGroupKey, BPTemplateCode, BPName, TermsCode, DocumentDate, DueDate, Amount, SalesAmount)
SELECT 'BEN' + RIGHT('000000000000' + RTRIM(N), 12), 900, '00000002', '00000002', 'LARK', 'STD', 'Customer ' + RTRIM(N), 'NET30', '12/28/2026', '1/28/2027', 4800, 4800 FROM #new_number
INSERT INTO AR_INVOICE_DETAIL (DocumentKey, SequenceKey, BranchKey, EmployeeName, WeekEnding, Description, Units, UnitRate, ARAmount)
SELECT 'BEN' + RIGHT('000000000000' + RTRIM(N), 12), L, 'SPR', 'Employee ' + RTRIM(L), '12/27/2026', 'Assembler', 40, 20, 800
FROM #new_number CROSS JOIN (SELECT 1 AS L UNION ALL SELECT 2 UNION ALL SELECT 3 UNION ALL SELECT 4 UNION ALL SELECT 5 UNION ALL SELECT 6) X
INSERT INTO PRHist (BatchKey, PRTaxGroupKey, EmployeeKey, CheckDate, CheckAmount, CashAmount, GROSS, TAXFEDERAL, EMNAMEFIRSTLAST, EMNAMELASTFIRST, EMSSN)
SELECT 900, 'LARK', 'B' + RIGHT('0000000' + RTRIM(N), 7), '12/28/2026', 700, 700, 800, 100, 'Person ' + RTRIM(N), RTRIM(N) + ', Person', '900000000' FROM #new_number
INSERT INTO PRHistEarn (PRHistoryKey, LineKey, EARNINGSKEY, Amount, Units, Rate, CMNAME, WEEKENDING)
SELECT PRHistoryKey, L, 'HOUR', 200, 10, 20, 'Corbin and Hale Printing', '12/27/2026' FROM PRHist CROSS JOIN (SELECT 1 AS L UNION ALL SELECT 2 UNION ALL SELECT 3 UNION ALL SELECT 4) X WHERE BatchKey = 900
INSERT INTO PRHistDed (PRHistoryKey, LineKey, DeductionKey, Responsible, Amount)
SELECT PRHistoryKey, L, K, 'E', 25 FROM PRHist CROSS JOIN (SELECT 1 AS L, 'FIT' AS K UNION ALL SELECT 2, 'OASDI' UNION ALL SELECT 3, 'MEDICARE' UNION ALL SELECT 4, 'IL') X WHERE BatchKey = 900
INSERT INTO PRHistPaid (PRHistoryKey, CHECKMETHOD, PayAmount) SELECT PRHistoryKey, 'P', 700 FROM PRHist WHERE BatchKey = 900
SELECT 1)";

TJexDatabase &Agency()
{
    static TJexDatabase database;
    if (!database.Connected()) {
        ConnectToAgency(database);
        Transaction transaction(database);
        database.ExecuteCommand(Rows);
        transaction.Commit();
    }
    return database;
}

TJexReport Report(bool checks)
{
    TJexReport report(KORVEL_SOURCE_DIR "/resources/reports/" + QString(checks ? "CHECKS.RPT" : "INVOICE.RPT"));
    report.SetJexDataBase(Agency());
    report.SetParams({"900", "LARK", "0", "EMNAMELASTFIRST, CHECKDATE", "1"});
    report.SetFormula("InitialCheckNumber",
                      "Global NumberVar RealCheckNumber := 1; Global StringVar RealCheckBook := 'PAYROLL';");
    if (!checks)
        report.SetSelectionFormula("{V_Invoice.BATCHKEY} = 900");
    return report;
}

void ThousandPages(benchmark::State &state, bool checks)
{
    TJexReport report = Report(checks);
    const size_t before = mallinfo2().uordblks;
    for (auto _ : state)
        if (report.Start().Document.Count() != 1000)
            state.SkipWithError("There should be 1000 pages.");
    state.counters["MB"] = double(mallinfo2().uordblks - before) / 1e6; // what the pages take
}
BENCHMARK_CAPTURE(ThousandPages, Checks, true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ThousandPages, Invoices, false)->Unit(benchmark::kMillisecond);

void ThousandPagesAsPdf(benchmark::State &state, bool checks)
{
    const QTemporaryDir folder;
    TJexReport report = Report(checks);
    report.Start();
    for (auto _ : state)
        report.SavePdf(folder.filePath("all.pdf"));
}
BENCHMARK_CAPTURE(ThousandPagesAsPdf, Checks, true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ThousandPagesAsPdf, Invoices, false)->Unit(benchmark::kMillisecond);

// What a user waits for: data, pages, window, first page drawn.
void FirstOfAThousandPages(benchmark::State &state)
{
    for (auto _ : state) {
        TJexReport report = Report(false);
        const ReportResult &result = report.Start();
        TForm *preview = ShowPrintPreview({.Title = "Invoices", .Document = std::make_shared<Pages>(result.Document)});
        preview->grab();
        state.PauseTiming();
        preview->Close();
        ProcessMessages();
        state.ResumeTiming();
    }
}
BENCHMARK(FirstOfAThousandPages)->Unit(benchmark::kMillisecond);
} // namespace
