IF OBJECT_ID('dbo.GRID_LIST_IOSKILL', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_IOSKILL
GO
-- Words in a resume that stand for a skill.
CREATE PROCEDURE dbo.GRID_LIST_IOSKILL @sort nvarchar(100) = '1', @skill nvarchar(9) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Keyword INTO #rows FROM dbo.IO_CodeKeyword WHERE SkillCode = @skill
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
