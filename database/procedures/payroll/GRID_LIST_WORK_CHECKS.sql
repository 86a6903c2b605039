IF OBJECT_ID('dbo.GRID_LIST_WORK_CHECKS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_WORK_CHECKS
GO
-- Checks of a batch that were sent to the printer, to confirm which came out. Type: 1 checks, 2 direct deposit, 3 pay cards.
CREATE PROCEDURE dbo.GRID_LIST_WORK_CHECKS @sort varchar(100) = '3', @batch int = NULL, @type int = 1 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 1 AS Printed, PRHistoryKey AS [History Key], CheckNumber AS [Check Number], EMNAMELASTFIRST AS Name, CheckAmount AS Amount, checkdate AS Date
INTO #rows FROM dbo.PR_WORK_BUILD_CHECK_PRINT WHERE BatchKey = @batch AND Operation = @type
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
