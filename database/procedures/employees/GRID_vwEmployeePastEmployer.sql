IF OBJECT_ID('dbo.GRID_vwEmployeePastEmployer', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwEmployeePastEmployer
GO
-- Past employers of an employee, the last one first.
CREATE PROCEDURE dbo.GRID_vwEmployeePastEmployer @sort nvarchar(100) = '3 DESC', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT P.Company_Name AS [Company Name], P.Job_Title AS [Job Title], dbo.YearMonth(P.Start_Date) AS Started,
  dbo.YearMonth(P.End_Date) AS Ended, P.Supervisor_Name AS Supervisor, P.Phone, P.Hourly_End_Pay AS [End Pay],
  T.Description AS Reason, CONVERT(int, P.Reference_Check) AS [Reference Checked],
  P.Past_Employer_ID AS [Past Employer ID]
INTO #rows
FROM dbo.EmployeePastEmployer P
LEFT JOIN dbo.IO_TerminationCode T ON T.Code = P.Termination_Code
WHERE P.employee_id = @employee
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
