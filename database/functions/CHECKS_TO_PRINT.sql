IF OBJECT_ID('dbo.CHECKS_TO_PRINT') IS NOT NULL DROP FUNCTION dbo.CHECKS_TO_PRINT
GO
-- The checks (@paytype 1), deposit slips (2) or paycard slips (3) of a batch that wait for a number. @mode 4: the one
-- check whose key is @batch, as it was issued.
CREATE FUNCTION dbo.CHECKS_TO_PRINT (@batch int, @taxgroup nvarchar(15), @mode int,
  @paytype int) RETURNS TABLE AS RETURN (
SELECT PRHistoryKey, EmployeeKey, PRTaxGroupKey, CheckDate FROM dbo.PRHist WHERE @mode = 4 AND PRHistoryKey = @batch
UNION ALL
SELECT PRHistoryKey, EmployeeKey, PRTaxGroupKey, CheckDate
FROM dbo.PRHist
CROSS APPLY dbo.PaycheckKind(CashAmount, CheckAmount, DirectDepositAmount) K
WHERE @mode <> 4 AND BatchKey = @batch AND PRTaxGroupKey = @taxgroup AND ISNULL(CheckbookKey, '') = ''
  AND VOIDDATETIME IS NULL AND K.Kind = CASE @paytype WHEN 1 THEN 'CHECKS' WHEN 2 THEN 'DIRECT' WHEN 3 THEN 'PAYCARD'
  END
)
GO
