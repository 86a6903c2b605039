// A payroll run, from the button to the calculated batch: five timecard lines a person, on the local server.
#include "Agency.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "payroll/run/PayrollRun.h"

#include <benchmark/benchmark.h>

namespace
{
constexpr char People[] = R"(
DECLARE @people int, @batch int
SET @people = ?
SELECT TOP (@people) ROW_NUMBER() OVER (ORDER BY PostalCode) AS N INTO #new_number FROM CodeGeoLocation
SELECT CHAR(65 + @people / 1000) + RIGHT('0000000' + RTRIM(N), 7) AS Person, N INTO #new_people FROM #new_number
INSERT INTO EmployeeMaster (Employee_ID, First_Name, Last_Name, Branch_ID, Status) SELECT Person, 'Person', 'Number ' + RTRIM(N), 'SPR', '1' FROM #new_people
INSERT INTO EmployeePRMaster (Employee_ID, SocialSecurityNumber, W42020_FederalTaxMethod, W42020_FedFilingStatus)
SELECT Person, '9' + RIGHT('00000000' + RTRIM(N), 8), 1, CASE N % 3 WHEN 0 THEN '2020M' WHEN 1 THEN '2020S' ELSE '2020H' END FROM #new_people
INSERT INTO EmployeePRState (EMPLOYEE_ID, StateCode, FilingStatus, Dependents) SELECT Person, 'IL', 'S', N % 3 FROM #new_people
INSERT INTO PR_DEDUCTION_EMPLOYEE (PRTaxGroupKey, EmployeeKey, DeductionKey, Level01Amount, Frequency)
SELECT 'LARK', Person, CASE N % 2 WHEN 0 THEN 'HEALTH' ELSE 'GARN' END, 40, 'A' FROM #new_people WHERE N % 4 < 2
INSERT INTO AIM_Batch (PayrollStatus, BillingStatus, Comment, ProfitCenterKey, Frequency) VALUES ('7', '7', 'Many people', 'SPR', 'W')
SET @batch = SCOPE_IDENTITY()
INSERT INTO AIM_Timecard (BatchKey, WeekEnding, OrderKey, EmployeeKey, Frequency)
SELECT @batch, '12/27/2026', (SELECT MIN(OrderKey) FROM AIM_Timecard WHERE BatchKey = 7), Person, 'W' FROM #new_people
INSERT INTO AIM_TimecardDetail (TimecardKey, PayBillCode, PayUnits, PayRate, PayExtended)
SELECT T.TimecardKey, L.Code, L.Units, L.Rate, L.Units * L.Rate FROM AIM_Timecard T CROSS JOIN (
  SELECT 'HOUR' AS Code, 8 AS Units, 21.50 AS Rate UNION ALL SELECT 'HOUR', 16, 20 UNION ALL SELECT 'HOUR', 16, 22.25
  UNION ALL SELECT 'OVER', 3, 32.25 UNION ALL SELECT 'TRAIN', 2, 18) L WHERE T.BatchKey = @batch
SELECT @batch AS Timecards)";

void PayPeople(benchmark::State &state)
{
    TJexDatabase database;
    ConnectToAgency(database);
    int timecards;
    {
        Transaction transaction(database);
        timecards = database.ExecuteCommand(Sql(People, state.range(0))).toInt();
        transaction.Commit();
    }
    for (auto _ : state) {
        state.PauseTiming();
        database.ExecuteCommand(Sql(
            "UPDATE AIM_Batch SET PayrollStatus = '1', ApprovedForPayrollSPID = @@SPID WHERE BatchKey = ?", timecards));
        state.ResumeTiming();
        TPayrollRun run(database);
        run.Lock();
        const QString batch = run.Calculate({QDate(2027, 1, 1), "Many people", "EIC", true});
        state.PauseTiming();
        if (database.ExecuteCommand(Sql("SELECT COUNT(*) FROM PRHist WHERE BatchKey = ?", batch.toInt()))
                .toLongLong() != state.range(0))
            state.SkipWithError("Not everybody is paid.");
        database.ExecuteCommand(Sql("EXECUTE PR_ROLLBACK_UNPRINTED_BATCH ?", batch.toInt()));
        state.ResumeTiming();
    }
}
BENCHMARK(PayPeople)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond)->Iterations(1);
} // namespace
