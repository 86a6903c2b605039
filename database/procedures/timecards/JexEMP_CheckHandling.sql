IF OBJECT_ID('dbo.JexEMP_CheckHandling', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEMP_CheckHandling
GO
-- How an employee's checks are handed out. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexEMP_CheckHandling @EmployeeKey char(8), @HandlingCode nvarchar(10) AS
SET NOCOUNT ON
UPDATE dbo.EmployeePRMaster SET CheckHandlingCode = @HandlingCode WHERE Employee_ID = @EmployeeKey
SELECT @EmployeeKey AS EmployeeKey, @HandlingCode AS HandlingCode
GO
