IF OBJECT_ID('dbo.EmployeeDegrees', 'V') IS NOT NULL DROP VIEW dbo.EmployeeDegrees
GO
-- Schools of the employees with the rank of the degree and the year it was given.
CREATE VIEW dbo.EmployeeDegrees AS
SELECT E.employee_id AS Employee_ID, E.Degree, D.Degree_Weight,
  CASE
    WHEN dbo.YearMonth(E.End_Date) LIKE '[12][0-9][0-9][0-9]-%' THEN CONVERT(int, LEFT(dbo.YearMonth(E.End_Date), 4))
  END AS End_Year,
  E.institution_name, E.Major_study
FROM dbo.EmployeeEducation E
LEFT JOIN dbo.IO_EducationDegree D ON D.Code = E.Degree
GO
