IF OBJECT_ID('dbo.GRID_LIST_OUTSERVICEAREA', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_OUTSERVICEAREA
GO
-- Skill groups that are not in a service area.
CREATE PROCEDURE dbo.GRID_LIST_OUTSERVICEAREA @sort nvarchar(100) = '2', @area nvarchar(10) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Code AS [Group], Description INTO #rows
FROM dbo.IO_SkillChart
WHERE Code NOT IN (SELECT SkillChart FROM dbo.ChartToServiceArea WHERE ServiceArea = @area)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
