IF OBJECT_ID('dbo.GRID_LIST_WORK_CHECKS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_WORK_CHECKS
GO
-- What this connection has just printed of a batch, to be confirmed before it is booked. Pay type: 1 checks, 2 deposit
-- slips, 3 paycard slips.
CREATE PROCEDURE dbo.GRID_LIST_WORK_CHECKS @sort nvarchar(100) = '3', @batch int = NULL, @paytype int = 1 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 1 AS Printed, PRHistoryKey,
  CASE WHEN CheckNumber LIKE '%[^0-9]%' THEN 0 ELSE CONVERT(bigint, CheckNumber) END AS Number,
  EMNAMELASTFIRST AS Name, CheckAmount AS Amount
INTO #rows
FROM dbo.PR_WORK_BUILD_CHECK_PRINT
WHERE process_id = @@SPID AND BatchKey = @batch AND Operation = 0
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
