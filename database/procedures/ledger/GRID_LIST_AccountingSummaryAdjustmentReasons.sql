IF OBJECT_ID('dbo.GRID_LIST_AccountingSummaryAdjustmentReasons', 'P') IS NOT NULL
  DROP PROCEDURE dbo.GRID_LIST_AccountingSummaryAdjustmentReasons
GO
-- Reasons of adjustments in the accounting summary.
CREATE PROCEDURE dbo.GRID_LIST_AccountingSummaryAdjustmentReasons @sort nvarchar(100) = '3,2' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT R.Reason_ID AS [Reason ID], R.Reason, R.SortOrder AS [Sort Order], A.Description AS Account,
  CASE R.ClientCost WHEN 0 THEN 'Profit' WHEN 1 THEN 'Reserve' ELSE 'Both' END AS [Client Cost],
  G.Description AS [Report Group]
INTO #rows
FROM dbo.AccountingSummaryAdjustmentReasons R
LEFT JOIN dbo.GL_ACCOUNT A ON A.Account = R.Account
LEFT JOIN dbo.CodeAccountingSummaryReportGroup G ON G.Code = R.ReportGroup
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
