IF OBJECT_ID('dbo.GRID_AR_CREDITDEBITMEMO_PREVIEW', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_AR_CREDITDEBITMEMO_PREVIEW
GO
-- The memos or finance charges of an open batch.
CREATE PROCEDURE dbo.GRID_AR_CREDITDEBITMEMO_PREVIEW @sort nvarchar(100) = '1', @batch int = NULL,
  @type nvarchar(20) = 'AR-DEBIT' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT M.document_id AS [Document ID], M.document_date AS [Document Date], C.Customer_Name AS Customer,
  B.ProfileDescription AS [Billing Profile], M.Reference, M.Amount
INTO #rows
FROM (SELECT document_id, document_date, billing_id, Reference, Amount FROM dbo.AR_PENDING_CREDIT_MEMO
  WHERE batch_id = @batch AND @type = 'AR-CREDIT'
  UNION ALL SELECT document_id, document_date, billing_id, Reference, Amount
  FROM dbo.AR_PENDING_DEBIT_MEMO
  WHERE batch_id = @batch AND @type <> 'AR-CREDIT') M
LEFT JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = M.billing_id
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = B.CustomerKey
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
