IF OBJECT_ID('dbo.GRID_LOOKUP_SPECIALTY', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_SPECIALTY
GO
-- Specialties to tick, with the years that an employee has worked in them.
CREATE PROCEDURE dbo.GRID_LOOKUP_SPECIALTY @sort nvarchar(100) = '4', @employee char(8) = NULL AS
SET NOCOUNT ON
SELECT '0' AS [Select], S.Code, CONVERT(nvarchar(12), ISNULL(E.Years, 0)) AS Years, S.Description
INTO #rows
FROM dbo.CodeEmployeeSpecialty S
LEFT JOIN dbo.EmployeeSpecialty E ON E.SpecialtyCode = S.Code AND E.EMPLOYEEKEY = @employee
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
