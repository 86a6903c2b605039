IF OBJECT_ID('dbo.GRID_vwEmployeeEducation', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwEmployeeEducation
GO
-- Schools of an employee.
CREATE PROCEDURE dbo.GRID_vwEmployeeEducation @sort nvarchar(100) = '6 DESC', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT E.institution_name AS Institution, T.Description AS Type, D.Description AS Degree,
  E.Major_study AS [Major Study], dbo.YearMonth(E.Start_Date) AS Started, dbo.YearMonth(E.End_Date) AS Ended,
  CONVERT(int, E.Reference_Check) AS [Reference Checked], E.Education_ID AS [Education ID]
INTO #rows
FROM dbo.EmployeeEducation E
LEFT JOIN dbo.IO_EducationInstitution T ON T.Code = E.institution_type
LEFT JOIN dbo.IO_EducationDegree D ON D.Code = E.Degree
WHERE E.employee_id = @employee
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
