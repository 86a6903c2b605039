IF OBJECT_ID('dbo.GRID_LIST_RESUME_TEMPLATES', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_RESUME_TEMPLATES
GO
-- Templates for generated resumes.
CREATE PROCEDURE dbo.GRID_LIST_RESUME_TEMPLATES @sort nvarchar(100) = '1' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Code, Description, CONVERT(int, IsDefault) AS [Default] INTO #rows FROM dbo.CodeResumeTemplate
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
