IF OBJECT_ID('dbo.GRID_AR_OPEN_PAYMENTS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_AR_OPEN_PAYMENTS
GO
-- What a customer owes, on all his billing profiles, for a payment to be applied; documents that it names already are
-- there too. @kind: PAYMENTS, or UNAPPLIED for the cash of a posted document.
CREATE PROCEDURE dbo.GRID_AR_OPEN_PAYMENTS @sort nvarchar(100) = '3,4', @profile char(8) = NULL, @payment char(15) = NULL, @kind nvarchar(10) = 'PAYMENTS' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT A.applied_document_id, SUM(A.Amount) AS Amount INTO #named FROM (SELECT applied_document_id, Amount FROM dbo.AR_PENDING_PAYMENT_APPLY WHERE document_id = @payment AND @kind = 'PAYMENTS'
  UNION ALL SELECT X.applied_document_id, X.Amount FROM dbo.AR_PENDING_APPLY P JOIN dbo.AR_PENDING_APPLY_DETAIL X ON X.apply_id = P.apply_id WHERE P.document_id = @payment AND @kind = 'UNAPPLIED') A GROUP BY A.applied_document_id
SELECT D.DocumentKey AS [Document ID], B.ProfileDescription AS [Billing Profile], D.DocumentDate AS Date, D.DueDate AS Due, D.Reference, D.Amount, D.AmountBalance AS OriginalBalance, CONVERT(nvarchar(20), ISNULL(N.Amount, 0)) AS Applied, D.AmountBalance - ISNULL(N.Amount, 0) AS Balance, D.BillingProfileKey AS [Billing Profile Key]
INTO #rows FROM dbo.CustomerBillingProfile A JOIN dbo.CustomerBillingProfile B ON B.CustomerKey = A.CustomerKey JOIN dbo.AR_DOCUMENT D ON D.BillingProfileKey = B.BillingProfileKey LEFT JOIN #named N ON N.applied_document_id = D.DocumentKey
WHERE A.BillingProfileKey = @profile AND D.VoidDate IS NULL AND LEFT(D.DocumentKey, 3) IN ('IVC', 'DRM', 'FIN') AND (D.AmountBalance > 0 OR N.Amount > 0)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
