IF OBJECT_ID('dbo.GRID_PAYCHECK_SUMMARY', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_PAYCHECK_SUMMARY
GO
-- What a check says, a line each. The check date stands first.
CREATE PROCEDURE dbo.GRID_PAYCHECK_SUMMARY @sort nvarchar(100) = '1', @check int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT X.Place, X.Item, X.Value
INTO #rows
FROM dbo.PRHist H
CROSS APPLY (SELECT 1 AS Place, 'Check Date' AS Item,
    CONVERT(nvarchar(75), CONVERT(nvarchar(10), H.CheckDate, 101)) AS Value
  UNION ALL
  SELECT 2, 'Employee', H.EMNAMEFIRSTLAST
  UNION ALL
  SELECT 3, 'Gross', CONVERT(nvarchar(20), H.GROSS, 1)
  UNION ALL
  SELECT 4, 'Taxes', CONVERT(nvarchar(20), H.TAXFEDERAL + H.TAXSTATE + H.TAXLOCAL + H.TAXWC, 1)
  UNION ALL
  SELECT 5, 'Deductions', CONVERT(nvarchar(20), H.DEDUCTIONS, 1)
  UNION ALL
  SELECT 6, 'Net Amount', CONVERT(nvarchar(20), H.CheckAmount, 1)
  UNION ALL
  SELECT 7, 'Direct Deposit', CONVERT(nvarchar(20), H.DirectDepositAmount, 1)
  WHERE H.DirectDepositAmount > 0
  UNION ALL
  SELECT 8, 'Paycard', CONVERT(nvarchar(20), H.PaycardAmount, 1)
  WHERE H.PaycardAmount > 0) X
WHERE H.PRHistoryKey = @check
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
