IF OBJECT_ID('dbo.GRID_LIST_IOInterview', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_IOInterview
GO
-- Questions of an interview category.
CREATE PROCEDURE dbo.GRID_LIST_IOInterview @sort nvarchar(100) = '2', @category nvarchar(10) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Question_ID, Sequence, Category, Question_Long AS Question, Prompt, Choice_List AS Choices,
  Question_Short AS Brief INTO #rows
FROM dbo.CFG_EmployeeInterview
WHERE Category = @category
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
