IF OBJECT_ID('dbo.GRID_LIST_SKILLGROUP', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_SKILLGROUP
GO
-- Skills of a skill group, in their order.
CREATE PROCEDURE dbo.GRID_LIST_SKILLGROUP @sort nvarchar(100) = '4', @group nvarchar(10) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT M.SkillCode AS Skill, K.Description, M.SkillName AS Name, M.ChartKey AS [Member Key] INTO #rows
FROM dbo.SkillToChart M
LEFT JOIN dbo.IO_Skill K ON K.Code = M.SkillCode
WHERE M.SkillChart = @group
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
