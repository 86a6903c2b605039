IF OBJECT_ID('dbo.GRID_LIST_WORK_CHECKS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_WORK_CHECKS
GO
-- Checks of a batch that were sent to the printer, to confirm which came out. Type: 1 checks, 2 direct deposit, 3 pay cards.
CREATE PROCEDURE dbo.GRID_LIST_WORK_CHECKS @sort varchar(100) = '3', @batch int = NULL, @type int = 1 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 1 AS Printed, W.PRHistoryKey AS [History Key], W.CheckNumber AS [Check Number], W.EMNAMELASTFIRST AS Name, W.CheckAmount AS Amount, W.checkdate AS Date
INTO #rows FROM dbo.PR_WORK_BUILD_CHECK_PRINT W JOIN dbo.PRHist H ON H.PRHistoryKey = W.PRHistoryKey
WHERE W.BatchKey = @batch AND W.Operation = 0 AND CASE WHEN H.CashAmount > 0 OR H.CheckAmount = 0 THEN 1 WHEN H.DirectDepositAmount > 0 THEN 2 ELSE 3 END = @type
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
