IF OBJECT_ID('dbo.GRID_List_Code_Description', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_List_Code_Description
GO
-- Code and description of the comments and report groups of the accounting summary, and of every other code list.
CREATE PROCEDURE dbo.GRID_List_Code_Description @sort nvarchar(100) = '2', @list nvarchar(50) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT CONVERT(nvarchar(150), Code) AS Code, CONVERT(nvarchar(254), Description) AS Description INTO #rows
FROM dbo.CodeAccountingSummaryComments
WHERE @list = 'CodeAccountingSummaryComments'
UNION ALL SELECT CONVERT(nvarchar(150), Code), Description
FROM dbo.CodeAccountingSummaryReportGroup
WHERE @list = 'CodeAccountingSummaryReportGroup'
UNION ALL SELECT Code, Description FROM dbo.CodeLists WHERE ListName = @list
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
