IF OBJECT_ID('dbo.GRID_SELECT_EMPLOYEE_EDUCATION', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_SELECT_EMPLOYEE_EDUCATION
GO
-- Schools of an employee, to choose those that go into a resume.
CREATE PROCEDURE dbo.GRID_SELECT_EMPLOYEE_EDUCATION @sort nvarchar(100) = '8 DESC', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT CONVERT(int, E.IncludeInAutoResume) AS [Select], E.Education_ID AS [Education ID], E.Degree AS [Degree Code],
  D.Description AS Degree, E.Major_study AS [Major Study], E.institution_name AS Institution,
  dbo.YearMonth(E.Start_Date) AS Started, dbo.YearMonth(E.End_Date) AS Ended
INTO #rows
FROM dbo.EmployeeEducation E
LEFT JOIN dbo.IO_EducationDegree D ON D.Code = E.Degree
WHERE E.employee_id = @employee
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
