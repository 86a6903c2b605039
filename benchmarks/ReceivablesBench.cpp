// Invoices of a week: one for each person, with five timecard lines.
#include "Agency.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"

#include <benchmark/benchmark.h>

namespace
{
constexpr char Timecards[] = R"(
DECLARE @people int, @batch int, @order char(8)
SET @people = ?
SET @order = (SELECT MIN(OrderKey) FROM AIM_Timecard WHERE BatchKey = 7)
UPDATE CustomerBillingProfile SET InvoiceIsOneTemp = 1 WHERE BillingProfileKey = (SELECT BillingProfileKey FROM OrderMaster WHERE Order_ID = @order)
SELECT TOP (@people) 'V' + RIGHT('0000000' + RTRIM(ROW_NUMBER() OVER (ORDER BY PostalCode)), 7) AS Person INTO #billed_people FROM CodeGeoLocation
INSERT INTO EmployeeMaster (Employee_ID, First_Name, Last_Name, Branch_ID, Status) SELECT Person, 'Person', Person, 'SPR', '1' FROM #billed_people
INSERT INTO AIM_Batch (PayrollStatus, BillingStatus, Comment, ProfitCenterKey, Frequency) VALUES ('7', '7', 'Many invoices', 'SPR', 'W')
SET @batch = SCOPE_IDENTITY()
INSERT INTO AIM_Timecard (BatchKey, WeekEnding, OrderKey, EmployeeKey, Frequency) SELECT @batch, '12/27/2026', @order, Person, 'W' FROM #billed_people
INSERT INTO AIM_TimecardDetail (TimecardKey, PayBillCode, BillUnits, BillRate, BillExtended)
SELECT T.TimecardKey, L.Code, L.Units, L.Rate, L.Units * L.Rate FROM AIM_Timecard T CROSS JOIN (
  SELECT 'HOUR' AS Code, 8 AS Units, 31.50 AS Rate UNION ALL SELECT 'HOUR', 16, 30 UNION ALL SELECT 'HOUR', 16, 32.25
  UNION ALL SELECT 'OVER', 3, 42.25 UNION ALL SELECT 'TRAIN', 2, 28) L WHERE T.BatchKey = @batch
SELECT @batch AS Timecards)";

void BuildAndApproveInvoices(benchmark::State &state)
{
    TJexDatabase database;
    ConnectToAgency(database);
    const int timecards = database.ExecuteCommand(Sql(Timecards, state.range(0))).toInt();
    database.ExecuteCommand(
        Sql("UPDATE AIM_Batch SET BillingStatus = '1', ApprovedForBillingSPID = @@SPID WHERE BatchKey = ?", timecards));
    QString batch;
    for (auto _ : state)
        batch = database.ExecuteCommand("EXECUTE AR_INVOICE_BUILD '1/1/2027', 1");
    if (database.ExecuteCommand(Sql("SELECT COUNT(*) FROM AR_INVOICE WHERE BATCHKEY = ?", batch.toInt()))
            .toLongLong() != state.range(0))
        state.SkipWithError("Not everything is billed.");
}
BENCHMARK(BuildAndApproveInvoices)->Arg(1000)->Unit(benchmark::kMillisecond)->Iterations(1);
} // namespace
