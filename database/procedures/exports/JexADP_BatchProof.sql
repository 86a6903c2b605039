IF OBJECT_ID('dbo.JexADP_BatchProof', 'P') IS NOT NULL DROP PROCEDURE dbo.JexADP_BatchProof
GO
-- Checks whether the payroll service can take the timecards of a batch. F: it would refuse them.
CREATE PROCEDURE dbo.JexADP_BatchProof @batch int AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
DELETE dbo.AID_BatchError WHERE BatchKey = @batch
INSERT INTO dbo.AID_BatchError (BatchKey, Severity, TimecardKey, EmployeeKey, Message)
SELECT T.BatchKey, 'F', T.TimecardKey, T.EmployeeKey, P.Message
FROM dbo.AIM_Timecard T LEFT JOIN dbo.EmployeePRMaster M ON M.Employee_ID = T.EmployeeKey CROSS APPLY (
  SELECT 'The employee is not set up for the payroll service.' AS Message WHERE ISNULL(M.ADPIsActive, 0) = 0
  UNION ALL SELECT 'The employee has no file number at the payroll service.' WHERE M.ADPIsActive = 1 AND ISNULL(M.ADPFileNumber, '') = ''
  UNION ALL SELECT 'The employee has no company code at the payroll service.' WHERE M.ADPIsActive = 1 AND ISNULL(M.ADPCompanyCode, '') = '') P
WHERE T.BatchKey = @batch
GO
