IF OBJECT_ID('dbo.GRID_SELECT_EMPLOYEE_PAST_EMPLOYER', 'P') IS NOT NULL
  DROP PROCEDURE dbo.GRID_SELECT_EMPLOYEE_PAST_EMPLOYER
GO
-- Past employers of an employee, the last one first, to choose those that go into a resume.
CREATE PROCEDURE dbo.GRID_SELECT_EMPLOYEE_PAST_EMPLOYER @sort nvarchar(100) = '6 DESC', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT CONVERT(int, IncludeInAutoResume) AS [Select], Past_Employer_ID AS [Past Employer ID],
  Company_Name AS [Company Name], Job_Title AS [Job Title], Job_Description AS [Job Description],
  dbo.YearMonth(Start_Date) AS Started, dbo.YearMonth(End_Date) AS Ended
INTO #rows
FROM dbo.EmployeePastEmployer
WHERE employee_id = @employee
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
