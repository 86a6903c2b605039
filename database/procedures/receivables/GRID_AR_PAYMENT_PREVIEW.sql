IF OBJECT_ID('dbo.GRID_AR_PAYMENT_PREVIEW', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_AR_PAYMENT_PREVIEW
GO
-- The payments of an open batch.
CREATE PROCEDURE dbo.GRID_AR_PAYMENT_PREVIEW @sort nvarchar(100) = '1', @batch int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT P.document_id AS [Document ID], P.document_date AS [Document Date], C.Customer_Name AS Customer,
  B.ProfileDescription AS [Billing Profile], P.Amount, ISNULL(A.Applied, 0) AS Applied,
  P.Amount - ISNULL(A.Applied, 0) AS Remaining, P.PAYMENT_METHOD AS Method, P.Check_Number AS [Check Number],
  P.Reference AS Comment
INTO #rows
FROM dbo.AR_PENDING_PAYMENT P
LEFT JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = P.primary_billing_id
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = B.CustomerKey
LEFT JOIN (SELECT document_id, SUM(Amount) AS Applied FROM dbo.AR_PENDING_PAYMENT_APPLY
  GROUP BY document_id) A ON A.document_id = P.document_id
WHERE P.batch_id = @batch
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
