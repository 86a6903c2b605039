IF OBJECT_ID('dbo.GRID_vwOrderSkill', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwOrderSkill
GO
-- Skills that an order asks for. The grid is edited and written back.
CREATE PROCEDURE dbo.GRID_vwOrderSkill @sort nvarchar(100) = '2', @order char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT S.Skill_ID AS [Skill ID], K.Description AS [Skill Description],
  CASE WHEN S.Actual_Job_Experience = 1 THEN 'Yes' ELSE '' END AS AJE,
  S.Years_Experience AS Years,
  RTRIM(ISNULL(RTRIM(S.Confidence) + ' - ' + C.Description, ISNULL(S.Confidence, ''))) AS Confidence, S.Comment
INTO #rows
FROM dbo.OrderSkill S
LEFT JOIN dbo.IO_Skill K ON K.Code = S.Skill_ID
LEFT JOIN dbo.IO_SkillConfidence C ON C.Code = S.Confidence
WHERE S.ORDER_ID = @order
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
