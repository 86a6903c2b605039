IF OBJECT_ID('dbo.GRID_LIST_CodeAccountingSummaryClientReserve', 'P') IS NOT NULL
  DROP PROCEDURE dbo.GRID_LIST_CodeAccountingSummaryClientReserve
GO
-- Lines of the accounting summary.
CREATE PROCEDURE dbo.GRID_LIST_CodeAccountingSummaryClientReserve @sort nvarchar(100) = '1' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT R.Code, R.Description, dbo.fmt_account(R.account, 0) + ' - ' + A.Description AS Account,
  CONVERT(int, R.IsReserve) AS Reserve
INTO #rows FROM dbo.CodeAccountingSummaryClientReserve R LEFT JOIN dbo.GL_ACCOUNT A ON A.Account = R.account
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
