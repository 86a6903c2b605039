IF OBJECT_ID('dbo.GRID_PAYCHECKS_LIST', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_PAYCHECKS_LIST
GO
-- Checks of some payroll batches that have not been printed. The batches come as '12, 15'.
CREATE PROCEDURE dbo.GRID_PAYCHECKS_LIST @sort varchar(100) = '2', @batches varchar(8000) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT BatchKey AS [Batch ID], EMNAMELASTFIRST AS Name, CheckAmount AS Amount, PRTaxGroupKey AS [Tax Group], PRHistoryKey
INTO #rows FROM dbo.PRHist
WHERE ISNULL(CheckbookKey, '') = '' AND VOIDDATETIME IS NULL AND ',' + REPLACE(@batches, ' ', '') + ',' LIKE '%,' + CONVERT(varchar(12), BatchKey) + ',%'
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
