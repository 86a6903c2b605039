IF OBJECT_ID('dbo.GRID_DOCUMENT_UNAPPLIED_CREDITS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_DOCUMENT_UNAPPLIED_CREDITS
GO
-- Payments and credit memos of a billing profile with cash that was not applied.
CREATE PROCEDURE dbo.GRID_DOCUMENT_UNAPPLIED_CREDITS @sort nvarchar(100) = '2', @profile char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT D.DocumentKey AS [Document ID], D.DocumentDate AS Date, D.Reference, D.Amount, D.AmountBalance AS Unapplied,
  D.BillingProfileKey AS [Billing Profile]
INTO #rows
FROM dbo.AR_DOCUMENT D
WHERE D.BillingProfileKey = @profile AND D.VoidDate IS NULL AND D.AmountBalance > 0
  AND LEFT(D.DocumentKey, 3) IN ('PMT', 'CRM')
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
