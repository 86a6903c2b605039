IF OBJECT_ID('dbo.GL_DEPARTMENT_MERGE', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_DEPARTMENT_MERGE
GO
-- How many records use a ledger department; with @remap they move to the new one. What the new one has already (its
-- lines of the accounting summary, a finalised week) stays as it is.
CREATE PROCEDURE dbo.GL_DEPARTMENT_MERGE @old int, @new int, @remap bit AS
SET NOCOUNT, XACT_ABORT ON
DECLARE @uses int
SET @uses = (SELECT COUNT(*) FROM dbo.CFG_BranchProfile WHERE department = @old)
  + (SELECT COUNT(*) FROM dbo.AR_PENDING_PAYMENT WHERE Department = @old)
  + (SELECT COUNT(*) FROM dbo.AR_PAYMENT WHERE Department = @old)
  + (SELECT COUNT(*) FROM dbo.GL_SUBLEDGER WHERE Department = @old)
  + (SELECT COUNT(*) FROM dbo.IMPORT_LOCKBOX WHERE Department = @old)
  + (SELECT COUNT(*) FROM dbo.GL_CHECKBOOK_REGISTER WHERE @old IN (cm_department, cm_void_department))
  + (SELECT COUNT(*) FROM dbo.GL_CHECKBOOK_REGISTER_DETAIL WHERE @old IN (cm_department, cm_void_department))
  + (SELECT COUNT(*) FROM dbo.GL_PENDING_TARNEL WHERE department = @old)
  + (SELECT COUNT(*) FROM dbo.GL_PENDING_TARNEL_TRANSFER WHERE @old IN (DepartmentFrom, DepartmentTo))
  + (SELECT COUNT(*) FROM dbo.AccountingSummaryClientReserve WHERE Department = @old)
  + (SELECT COUNT(*) FROM dbo.ACCOUNTING_SUMMARY_DATA_FINALIZATION_FUNDING WHERE Department = @old)
  + (SELECT COUNT(*) FROM dbo.PRHistEarn WHERE PR_Department = @old)
  + (SELECT COUNT(*) FROM dbo.PRHistDed WHERE PR_Department = @old)
BEGIN TRANSACTION
IF @remap = 1 AND @old <> @new
BEGIN
  UPDATE dbo.CFG_BranchProfile SET department = @new WHERE department = @old
  UPDATE dbo.AR_PENDING_PAYMENT SET Department = @new WHERE Department = @old
  UPDATE dbo.AR_PAYMENT SET Department = @new WHERE Department = @old
  UPDATE dbo.GL_SUBLEDGER SET Department = @new WHERE Department = @old
  UPDATE dbo.IMPORT_LOCKBOX SET Department = @new WHERE Department = @old
  UPDATE dbo.GL_CHECKBOOK_REGISTER SET cm_department = @new WHERE cm_department = @old
  UPDATE dbo.GL_CHECKBOOK_REGISTER SET cm_void_department = @new WHERE cm_void_department = @old
  UPDATE dbo.GL_CHECKBOOK_REGISTER_DETAIL SET cm_department = @new WHERE cm_department = @old
  UPDATE dbo.GL_CHECKBOOK_REGISTER_DETAIL SET cm_void_department = @new WHERE cm_void_department = @old
  UPDATE dbo.GL_PENDING_TARNEL SET department = @new WHERE department = @old
  UPDATE dbo.GL_PENDING_TARNEL_TRANSFER SET DepartmentFrom = @new WHERE DepartmentFrom = @old
  UPDATE dbo.GL_PENDING_TARNEL_TRANSFER SET DepartmentTo = @new WHERE DepartmentTo = @old
  DELETE dbo.AccountingSummaryClientReserve
  WHERE Department = @old
    AND Corporation IN (SELECT Corporation FROM dbo.AccountingSummaryClientReserve WHERE Department = @new)
  UPDATE dbo.AccountingSummaryClientReserve SET Department = @new WHERE Department = @old
  DELETE dbo.ACCOUNTING_SUMMARY_DATA_FINALIZATION_FUNDING
  WHERE Department = @old
    AND FinalizationDate IN (SELECT FinalizationDate
      FROM dbo.ACCOUNTING_SUMMARY_DATA_FINALIZATION_FUNDING
      WHERE Department = @new)
  UPDATE dbo.ACCOUNTING_SUMMARY_DATA_FINALIZATION_FUNDING SET Department = @new WHERE Department = @old
  UPDATE dbo.PRHistEarn SET PR_Department = @new WHERE PR_Department = @old
  UPDATE dbo.PRHistDed SET PR_Department = @new WHERE PR_Department = @old
END
COMMIT TRANSACTION
SELECT @uses AS Uses
GO
