IF OBJECT_ID('dbo.PR_BUILD_STEP01', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_STEP01
GO
-- Opens a payroll run for the timecard batches that this connection has checked out, and answers the key of its payroll
-- batch. What a run that broke off has left is cleared away first. The tax figures become those of the check date, and
-- deductions that are taken before taxes are settled now, because the taxes depend on them.
CREATE PROCEDURE dbo.PR_BUILD_STEP01 @CheckDate datetime, @Comment nvarchar(256) AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @batch int
IF EXISTS (SELECT * FROM dbo.PR_TAX_GROUP G
  WHERE dbo.IsPeriodClosed(G.PRTaxGroupKey, @CheckDate, 'PR') = 1
    AND G.PRTaxGroupKey IN (SELECT P.PRTaxGroupKey
      FROM dbo.AIM_Batch B
      JOIN dbo.AIM_Timecard T ON T.BatchKey = B.BatchKey
      JOIN dbo.OrderMaster O ON O.Order_ID = T.OrderKey
      JOIN dbo.CFG_BranchProfile P ON P.Branch_ID = O.branch_id
      WHERE B.PayrollStatus = '1' AND B.ApprovedForPayrollSPID = @@SPID))
BEGIN
  RAISERROR ('The payroll period for the check date is closed. Please choose another check date.', 16, 1)
  RETURN
END
BEGIN TRANSACTION
EXEC dbo.PR_BUILD_EMPTY_WORK
DELETE B
FROM dbo.Batch B
WHERE Type = 'PAYROLL' AND Status = 'O' AND CheckoutSPID IS NOT NULL
  AND NOT EXISTS (SELECT * FROM dbo.PRHist H WHERE H.BatchKey = B.BatchKey)
INSERT INTO dbo.Batch (Type, Status, Comment, CheckoutSPID) VALUES ('PAYROLL', 'O', @Comment, @@SPID)
SET @batch = SCOPE_IDENTITY()
UPDATE dbo.AIM_Batch SET PayrollBatchKey = CASE WHEN ApprovedForPayrollSPID = @@SPID THEN @batch END
WHERE PayrollStatus = '1'
EXEC dbo.PR_TAX_FIGURES @CheckDate
EXEC dbo.PR_BUILD_PERIOD
EXEC dbo.PR_BUILD_DUE @CheckDate
EXEC dbo.PR_BUILD_PRETAX
COMMIT TRANSACTION
SELECT @batch AS BatchKey
GO
