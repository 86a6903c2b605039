IF OBJECT_ID('dbo.PR_ARREARS_CLEAR', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_ARREARS_CLEAR
GO
-- Nobody asks an employee any more for what a deduction, or the advance on a check, has left owing. The audit trail
-- tells who has decided that. What the employee gets back stays.
CREATE PROCEDURE dbo.PR_ARREARS_CLEAR @employee char(8), @group nvarchar(15), @deduction nvarchar(20) AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
BEGIN TRANSACTION
INSERT INTO dbo.RecordChange (Context, RecordKey, Field, OldValue, NewValue, IsPayrollRelated, ChangeUser)
SELECT 'EM', @employee, 'Arrears, ' + @deduction, CONVERT(nvarchar(20), SUM(Balance)), 'Cleared', 1,
  dbo.CurrentUserKey()
FROM dbo.PR_DEDUCTION_EMPLOYEE_ARREARS
WHERE Balance > 0 AND EmployeeKey = @employee AND PRTaxGroupKey = @group AND DeductionKey = @deduction
HAVING SUM(Balance) > 0
UPDATE dbo.PR_DEDUCTION_EMPLOYEE_ARREARS
SET Amount = Amount - Balance, Balance = 0
WHERE Balance > 0 AND EmployeeKey = @employee AND PRTaxGroupKey = @group AND DeductionKey = @deduction
COMMIT TRANSACTION
GO
