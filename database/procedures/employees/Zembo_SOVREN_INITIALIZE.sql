IF OBJECT_ID('dbo.Zembo_SOVREN_INITIALIZE', 'P') IS NOT NULL DROP PROCEDURE dbo.Zembo_SOVREN_INITIALIZE
GO
-- Makes the employee that a resume is imported for, and answers the key. The caller fills the rest in the same
-- transaction. For TStoredProcedure: one row with the parameter.
CREATE PROCEDURE dbo.Zembo_SOVREN_INITIALIZE @employee_id char(8) = NULL OUTPUT AS
SET NOCOUNT ON
CREATE TABLE #key (NextKey char(8))
CREATE TABLE #number (NextKey int)
INSERT INTO #key EXEC dbo.FetchNextSequence 'EmployeeMaster'
INSERT INTO #number EXEC dbo.NEXTKEYINTEGER 'OrderAssignment'
SELECT @employee_id = NextKey FROM #key
INSERT INTO dbo.EmployeeMaster (Employee_ID, EmployeeNumber, First_Name, Last_Name)
SELECT @employee_id, NextKey, '', ''
FROM #number
SELECT @employee_id AS employee_id
GO
