IF OBJECT_ID('dbo.PR_UPDATE_CHECKS', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_UPDATE_CHECKS
GO
-- Makes paychecks of what a process has printed: number, checkbook entry, ledger lines. Such a check exists on paper,
-- so nothing is refused: a closed period moves it to the next open day, one that has a live entry already stays as it
-- is.
CREATE PROCEDURE dbo.PR_UPDATE_CHECKS @batch int, @group nvarchar(15), @checkbook nvarchar(20), @process int,
  @check int = NULL AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @company nvarchar(15)
SET @company = dbo.CheckbookCompany(@checkbook)
BEGIN TRANSACTION
SELECT H.PRHistoryKey, H.PRTaxGroupKey, H.CheckAmount, H.BranchKey, H.EMNAMELASTFIRST,
  ISNULL(H.IssueDate, H.CheckDate) AS IssueDate,
  CASE
    WHEN W.CheckNumber LIKE '%[^0-9]%' THEN W.CheckNumber
    ELSE RIGHT(REPLICATE('0', 15) + W.CheckNumber, 15)
  END AS CheckNumber,
  K.Kind
INTO #issued
FROM dbo.PR_WORK_BUILD_CHECK_PRINT W
JOIN dbo.PRHist H ON H.PRHistoryKey = W.PRHistoryKey
CROSS APPLY dbo.PaycheckKind(H.CashAmount, H.CheckAmount, H.DirectDepositAmount) K
WHERE W.process_id = @process
  AND W.BatchKey = @batch
  AND W.PRTaxGroupKey = @group
  AND W.PRHistoryKey = ISNULL(@check, W.PRHistoryKey)
  AND W.Operation = 0
  AND H.VOIDDATETIME IS NULL
  AND NOT EXISTS (SELECT * FROM dbo.GL_CHECKBOOK_REGISTER R WHERE R.PRHistoryKey = H.PRHistoryKey AND R.IsVoid = 0)
WHILE 1 = 1
BEGIN
  UPDATE #issued
  SET IssueDate = DATEADD(day, 1, IssueDate)
  WHERE dbo.IsPeriodClosed(PRTaxGroupKey, IssueDate, 'PR') = 1 OR dbo.IsPeriodClosed(@company, IssueDate, 'GL') = 1
  IF @@ROWCOUNT = 0 BREAK
END
UPDATE H SET CheckbookKey = @checkbook, CheckNumber = I.CheckNumber, IssueDate = I.IssueDate
FROM dbo.PRHist H
JOIN #issued I ON I.PRHistoryKey = H.PRHistoryKey

SELECT * INTO #register_entry FROM dbo.REGISTER_ENTRY
SELECT * INTO #register_detail FROM dbo.REGISTER_DETAIL
INSERT INTO #register_entry (entry_id, CheckbookKey, Type, checkdate, CheckNumber, PAYEE, Memo, Amount, PRHistoryKey,
  BatchKey, TAX_GROUP, branch_id)
SELECT PRHistoryKey, @checkbook, 'PR', IssueDate, CheckNumber, EMNAMELASTFIRST, 'Payroll', -CheckAmount, PRHistoryKey,
  @batch, PRTaxGroupKey, BranchKey
FROM #issued
INSERT INTO #register_detail (entry_id, branch_id, Amount, corporation, department)
SELECT N.PRHistoryKey, N.Branch, -N.Amount, W.Corporation, W.Department
FROM dbo.PRHistNet N
JOIN #issued I ON I.PRHistoryKey = N.PRHistoryKey
OUTER APPLY (SELECT MAX(Corporation) AS Corporation, MAX(Department) AS Department -- of a check that is printed again
  FROM dbo.GL_SUBLEDGER
  WHERE module = 'PR' AND source_key = RTRIM(N.PRHistoryKey) AND branch_id = N.Branch AND posting_id = 'PR-WAGES-CR') W
EXEC dbo.GL_REGISTER_ADD
-- The bank may have cleared the former check of one that is printed again, but not this one.
UPDATE P SET CheckRegisterKey = E.RegisterKey,
  ReconcileStatus = CASE WHEN P.CHECKMETHOD = 'P' AND P.ReconcileStatus = 'C' THEN 'N' ELSE P.ReconcileStatus END
FROM dbo.PRHistPaid P
JOIN #register_entry E ON E.PRHistoryKey = P.PRHistoryKey
EXEC dbo.PR_LEDGER_ADD

-- The next run goes on behind the last numbers, even if this one breaks off now. A single check took its number before.
DECLARE @kind nvarchar(10), @last int
DECLARE kinds CURSOR LOCAL STATIC FOR SELECT Kind, MAX(TRY_CONVERT(int, RIGHT(CheckNumber, 9))) FROM #issued
WHERE @check IS NULL AND CheckNumber LIKE '000000[0-9][0-9][0-9][0-9][0-9][0-9][0-9][0-9][0-9]' GROUP BY Kind
OPEN kinds
FETCH NEXT FROM kinds INTO @kind, @last
WHILE @@FETCH_STATUS = 0
BEGIN
  EXEC dbo.CHECKBOOK_USED @checkbook, @kind, @last
  FETCH NEXT FROM kinds INTO @kind, @last
END
DELETE dbo.PR_WORK_BUILD_CHECK_PRINT
WHERE process_id = @process
  AND BatchKey = @batch
  AND PRTaxGroupKey = @group
  AND PRHistoryKey = ISNULL(@check, PRHistoryKey)
IF NOT EXISTS (SELECT * FROM dbo.PRHist WHERE BatchKey = @batch AND VOIDDATETIME IS NULL
  AND ISNULL(CheckbookKey, '') = '')
BEGIN
  UPDATE dbo.Batch SET Status = 'C' WHERE BatchKey = @batch
  UPDATE dbo.AIM_Batch SET PayrollStatus = '700' WHERE PayrollBatchKey = @batch AND PayrollStatus = '600'
END
-- Hours whose invoice was void before anybody was paid for them cost its customer something from now on.
SELECT PRHistoryKey INTO #void FROM #issued
EXEC dbo.AR_SUMMARY_REFRESH @checks = 1
COMMIT TRANSACTION
GO
