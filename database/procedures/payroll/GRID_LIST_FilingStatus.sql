IF OBJECT_ID('dbo.GRID_LIST_FilingStatus', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_FilingStatus
GO
-- Filing statuses that a tax knows.
CREATE PROCEDURE dbo.GRID_LIST_FilingStatus @sort nvarchar(100) = '2', @deduction nvarchar(20) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Description50 AS Description, FilingStatus AS [Filing Status] INTO #rows
FROM dbo.PR_DEDUCTION_FILING
WHERE DeductionKey = @deduction
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
