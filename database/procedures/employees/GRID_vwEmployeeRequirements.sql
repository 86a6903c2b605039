IF OBJECT_ID('dbo.GRID_vwEmployeeRequirements', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwEmployeeRequirements
GO
-- Assignment requirements that an employee meets.
CREATE PROCEDURE dbo.GRID_vwEmployeeRequirements @sort nvarchar(100) = '1', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT ISNULL(K.Description, R.Assignment_Requirement) AS Requirement, R.Date_Met AS [Date Met], R.Comment,
  R.Assignment_Requirement AS [Requirement Code]
INTO #rows
FROM dbo.EmployeeAssignmentRequirements R LEFT JOIN dbo.IO_AssignmentRequirements K ON K.Code = R.Assignment_Requirement
WHERE R.employee_id = @employee
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
