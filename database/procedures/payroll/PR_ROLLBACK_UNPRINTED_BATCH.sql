IF OBJECT_ID('dbo.PR_ROLLBACK_UNPRINTED_BATCH', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_ROLLBACK_UNPRINTED_BATCH
GO
-- Takes a payroll batch back of which no check was ever issued, and answers its timecard batches: they can be edited
-- again. Deductions that were due stay taken off the list; their week is opened again, which concerns nobody else, or
-- they are entered anew.
CREATE PROCEDURE dbo.PR_ROLLBACK_UNPRINTED_BATCH @batch int AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @refused int
BEGIN TRANSACTION
UPDATE dbo.Batch SET Status = Status WHERE BatchKey = @batch -- one after the other
EXEC @refused = dbo.PR_PRINT_PENDING @batch
IF @refused = 1
BEGIN
  COMMIT TRANSACTION
  RETURN
END
IF EXISTS (SELECT * FROM dbo.PRHist WHERE BatchKey = @batch
  AND (CheckbookKey > '' OR IssueDate IS NOT NULL OR ORIGINALPRHISTORYKEY <> PRHistoryKey OR VOIDDATETIME IS NOT NULL))
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('A check in this batch has already been issued. Void it instead.', 16, 1)
  RETURN
END
IF EXISTS (SELECT * FROM dbo.PRHist H
  JOIN dbo.PR_DEDUCTION_EMPLOYEE_ARREARS A ON A.PRHistoryKey = H.PRHistoryKey
  JOIN dbo.PRHist L ON L.EmployeeKey = H.EmployeeKey AND L.VOIDDATETIME IS NULL
  JOIN dbo.PRHistDed D ON D.PRHistoryKey = L.PRHistoryKey AND D.ISARREARS = 1 AND D.Source = RTRIM(A.ArrearsKey)
  WHERE H.BatchKey = @batch)
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('A later payroll has collected amounts that were still owed on these checks. Undo that payroll first.', 16,
    1)
  RETURN
END
SELECT PRHistoryKey INTO #check FROM dbo.PRHist WHERE BatchKey = @batch
SELECT BatchKey INTO #timecards FROM dbo.AIM_Batch WHERE PayrollBatchKey = @batch
UPDATE A
SET Balance = A.Balance + D.Amount
FROM dbo.PR_DEDUCTION_EMPLOYEE_ARREARS A
JOIN (SELECT TRY_CONVERT(int, Source) AS ArrearsKey, SUM(Amount) AS Amount
  FROM dbo.PRHistDed
  WHERE ISARREARS = 1 AND Source > '0' AND PRHistoryKey IN (SELECT PRHistoryKey FROM #check)
  GROUP BY Source) D ON D.ArrearsKey = A.ArrearsKey
DELETE dbo.PR_DEDUCTION_EMPLOYEE_ARREARS WHERE PRHistoryKey IN (SELECT PRHistoryKey FROM #check)
EXEC dbo.PR_CHECK_DELETE
UPDATE dbo.AIM_Batch SET PayrollStatus = '0', PayrollBatchKey = NULL WHERE PayrollBatchKey = @batch
DELETE dbo.Batch WHERE BatchKey = @batch AND Type = 'PAYROLL'
COMMIT TRANSACTION
SELECT BatchKey FROM #timecards ORDER BY BatchKey
GO
