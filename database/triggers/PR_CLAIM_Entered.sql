IF OBJECT_ID('dbo.PR_CLAIM_Entered', 'TR') IS NOT NULL DROP TRIGGER dbo.PR_CLAIM_Entered
GO
-- Who enters timecards may enter what the next check withholds. Who works on no payroll pays nothing out by it, and pay
-- that was approved is approved anew, whichever batch has it.
CREATE TRIGGER dbo.PR_CLAIM_Entered ON dbo.PR_CLAIM FOR INSERT, UPDATE, DELETE AS
SET NOCOUNT ON
IF ISNULL(IS_MEMBER('KORVEL_NOPAYRUN'), 0) = 0 AND ISNULL(IS_MEMBER('KORVEL_NOPAY'), 0) = 0 RETURN
IF EXISTS (SELECT * FROM inserted WHERE Amount < 0)
BEGIN
  RAISERROR ('You don''t have permission to pay money back. Please enter an amount above 0.', 16, 1)
  ROLLBACK TRANSACTION
  RETURN
END
UPDATE B
SET PayrollStatus = '0', PayrollBatchKey = NULL
FROM dbo.AIM_Batch B
WHERE B.PayrollStatus IN ('1', '7', '8')
  AND B.BatchKey IN (SELECT T.BatchKey FROM dbo.AIM_Timecard T
    WHERE T.EmployeeKey IN (SELECT EmployeeKey FROM inserted UNION ALL SELECT EmployeeKey FROM deleted))
GO
