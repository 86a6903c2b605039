IF OBJECT_ID('dbo.GRID_CM_GetInvoiceDetails', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_CM_GetInvoiceDetails
GO
-- Receivables of a billing profile (BP) or, with the profiles of open branches, of a customer (CM); or the open invoices
-- of a profile (IV). (*) marks those that cannot be voided: all is paid, or something was written off.
CREATE PROCEDURE dbo.GRID_CM_GetInvoiceDetails @sort nvarchar(100) = '4 DESC', @record char(8) = NULL,
  @kind char(2) = 'BP' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT '' AS Mark,
  CASE
    WHEN D.VoidDate IS NOT NULL THEN 'Void (*)'
    WHEN D.AmountBalance = 0 AND D.WriteOffAmount > 0 AND D.IsWriteOffRecovered = 0
      AND (SELECT SUM(Amount) FROM dbo.GL_SUBLEDGER
        WHERE module = 'AR' AND source_key = D.DocumentKey AND posting_id = 'AR-WRITEOFF') > 0 THEN 'Written off (*)'
    WHEN D.AmountBalance = 0 THEN 'Paid (*)'
    WHEN D.WriteOffAmount <> 0 AND D.IsWriteOffRecovered = 0 THEN 'Partially paid (*)'
    WHEN D.AmountBalance <> D.Amount THEN 'Partially paid'
    ELSE 'Open'
  END AS Status,
  D.DocumentKey AS [Doc Number], D.DocumentDate AS Date, D.DueDate AS Due, D.Amount AS [Original Amount],
  D.AmountBalance AS Outstanding, D.Reference, D.PaidDate AS Paid,
  DATEDIFF(day, D.DocumentDate, ISNULL(D.PaidDate, GETDATE())) AS Days, D.BatchKey AS Batch,
  CASE WHEN D.DocumentKey LIKE 'IVC%' THEN D.WriteOffAmount END AS [Write Off],
  CONVERT(int, D.IsWriteOffRecovered) AS Recovered, D.VoidDate AS [Void Date],
  CASE
    WHEN EXISTS (SELECT * FROM dbo.ATTACHMENTS A WHERE A.FileName = RTRIM(D.DocumentKey) + '.pdf') THEN 'Yes'
    ELSE 'NA'
  END AS Attached
INTO #rows
FROM dbo.AR_DOCUMENT D
WHERE @kind IN ('BP', 'IV')
    AND D.BillingProfileKey = @record
    AND (@kind = 'BP' OR D.DocumentKey LIKE 'IVC%' AND D.VoidDate IS NULL AND D.AmountBalance <> 0)
  OR @kind = 'CM' AND D.CustomerKey = @record
    AND (EXISTS (SELECT * FROM dbo.JexSysConfig WHERE ConfigKey = 'Security\BranchFilter' AND ValueString = 'NONE')
      OR NOT EXISTS (SELECT * FROM dbo.CustomerBillingProfile P
        WHERE P.BillingProfileKey = D.BillingProfileKey
          AND P.ProfitCenterKey NOT IN (SELECT BranchKey FROM dbo.SecurityFilterUserBranches)))
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
