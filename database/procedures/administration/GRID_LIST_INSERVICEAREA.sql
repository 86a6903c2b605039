IF OBJECT_ID('dbo.GRID_LIST_INSERVICEAREA', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_INSERVICEAREA
GO
-- Skill groups that are in a service area, in their order.
CREATE PROCEDURE dbo.GRID_LIST_INSERVICEAREA @sort nvarchar(100) = '3', @area nvarchar(10) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT G.Code AS [Group], G.Description, C.Sequence AS [Order] INTO #rows
FROM dbo.ChartToServiceArea C
JOIN dbo.IO_SkillChart G ON G.Code = C.SkillChart
WHERE C.ServiceArea = @area
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
