IF OBJECT_ID('dbo.GRID_vwDivisionRequirements', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwDivisionRequirements
GO
-- What a division asks of people before an assignment.
CREATE PROCEDURE dbo.GRID_vwDivisionRequirements @sort nvarchar(100) = '1', @division char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT ISNULL(K.Description, R.Assignment_Requirement) AS Requirement, R.Comment,
  R.Assignment_Requirement AS [Requirement Code]
INTO #rows
FROM dbo.DivisionAssignmentRequirements R LEFT JOIN dbo.IO_AssignmentRequirements K ON K.Code = R.Assignment_Requirement
WHERE R.Division_ID = @division
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
