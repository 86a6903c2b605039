IF OBJECT_ID('dbo.GRID_AR_OPEN_PAYMENTS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_AR_OPEN_PAYMENTS
GO
-- What a customer owes, on all his billing profiles, for a payment to be applied; documents that it names already are
-- there too, also those of another customer. What other entries of open batches pay is taken off. @kind: PAYMENTS, or
-- UNAPPLIED for what @batch applies of the cash of a posted document.
CREATE PROCEDURE dbo.GRID_AR_OPEN_PAYMENTS @sort nvarchar(100) = '3,4', @profile char(8) = NULL,
  @payment char(15) = NULL, @kind nvarchar(10) = 'PAYMENTS', @batch int = 0 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT A.applied_document_id, SUM(A.Amount * A.IsOwn) AS Applied, SUM(A.Amount * (1 - A.IsOwn)) AS Others
INTO #pending
FROM (SELECT applied_document_id, Amount,
    CASE WHEN @kind = 'PAYMENTS' AND document_id = @payment THEN 1 ELSE 0 END AS IsOwn
  FROM dbo.AR_PENDING_PAYMENT_APPLY
  UNION ALL
  SELECT X.applied_document_id, X.Amount,
    CASE WHEN @kind = 'UNAPPLIED' AND P.document_id = @payment AND P.batch_id = @batch THEN 1 ELSE 0 END
  FROM dbo.AR_PENDING_APPLY P
  JOIN dbo.AR_PENDING_APPLY_DETAIL X ON X.apply_id = P.apply_id) A
GROUP BY A.applied_document_id
SELECT D.DocumentKey AS [Document ID], B.ProfileDescription AS [Billing Profile], D.DocumentDate AS Date,
  D.DueDate AS Due, D.Reference, D.Amount, D.AmountBalance - ISNULL(P.Others, 0) AS OriginalBalance,
  CONVERT(nvarchar(20), ISNULL(P.Applied, 0)) AS Applied, D.AmountBalance - ISNULL(P.Others + P.Applied, 0) AS Balance,
  D.BillingProfileKey AS [Billing Profile Key]
INTO #rows
FROM dbo.AR_DOCUMENT D
JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = D.BillingProfileKey
LEFT JOIN #pending P ON P.applied_document_id = D.DocumentKey
WHERE D.DocumentKey IN (SELECT O.DocumentKey
    FROM dbo.CustomerBillingProfile A
    JOIN dbo.CustomerBillingProfile C ON C.CustomerKey = A.CustomerKey
    JOIN dbo.AR_DOCUMENT O ON O.BillingProfileKey = C.BillingProfileKey
    WHERE A.BillingProfileKey = @profile
    UNION ALL
    SELECT applied_document_id
    FROM #pending
    WHERE Applied > 0)
  AND D.VoidDate IS NULL
  AND LEFT(D.DocumentKey, 3) IN ('IVC', 'DRM', 'FIN')
  AND (D.AmountBalance > ISNULL(P.Others, 0) OR P.Applied > 0)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
