IF OBJECT_ID('dbo.GRID_PAYCHECKS_LIST', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_PAYCHECKS_LIST
GO
-- The checks of some batches ('12, 14') that wait for a number, to be written by hand. Kind: as for printing, since
-- money that a bank sends must not go out by check as well.
CREATE PROCEDURE dbo.GRID_PAYCHECKS_LIST @sort nvarchar(100) = '3', @batches nvarchar(max) = '',
  @kind nvarchar(10) = 'CHECKS' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT H.PRHistoryKey, H.BatchKey AS [Batch ID], RTRIM(H.EMNAMELASTFIRST) AS Name, H.CheckDate AS [Check Date],
  H.CheckAmount AS Amount, RTRIM(H.PRTaxGroupKey) AS [Tax Group] INTO #rows
FROM dbo.Batch B
JOIN dbo.PRHist H ON H.BatchKey = B.BatchKey
CROSS APPLY dbo.PaycheckKind(H.CashAmount, H.CheckAmount, H.DirectDepositAmount) K
WHERE ISNULL(H.CheckbookKey, '') = '' AND H.VOIDDATETIME IS NULL AND K.Kind = @kind
  AND ',' + REPLACE(@batches, ' ', '') + ',' LIKE '%,' + CONVERT(nvarchar(12), B.BatchKey) + ',%'
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
