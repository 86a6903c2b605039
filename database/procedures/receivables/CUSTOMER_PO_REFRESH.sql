IF OBJECT_ID('dbo.CUSTOMER_PO_REFRESH', 'P') IS NOT NULL DROP PROCEDURE dbo.CUSTOMER_PO_REFRESH
GO
-- Counts anew how much of their purchase orders the customers of a batch, or one customer, have used.
CREATE PROCEDURE dbo.CUSTOMER_PO_REFRESH @batch int, @customer char(8) = NULL AS
SET NOCOUNT, ARITHABORT ON
SELECT DISTINCT CustomerKey
INTO #customer
FROM dbo.CUSTOMER_PO_TRACKING
WHERE CustomerKey IN (SELECT @customer
  UNION ALL
  SELECT CustomerKey
  FROM dbo.AR_DOCUMENT
  WHERE BatchKey = @batch
  UNION ALL
  SELECT CustomerKey
  FROM dbo.AR_DOCUMENT
  WHERE DocumentKey IN (SELECT document_id FROM dbo.AR_APPLY WHERE BATCHKEY = @batch))
UPDATE P
SET UsedAmount = ISNULL(U.Used, 0), UsedDateLast = U.LastDate,
  UsedPercent =
    CASE
      WHEN P.LimitAmount > 0
        THEN CASE
            WHEN ISNULL(U.Used, 0) * 100 / P.LimitAmount > 9999999 THEN 9999999
            ELSE ISNULL(U.Used, 0) * 100 / P.LimitAmount
          END
      ELSE 0
    END,
  RemainingAmount = CASE WHEN P.LimitAmount > 0 THEN P.LimitAmount - ISNULL(U.Used, 0) ELSE 0 END,
  RemainingDate = CONVERT(date, GETDATE())
FROM dbo.CUSTOMER_PO_TRACKING P
JOIN #customer C ON C.CustomerKey = P.CustomerKey
LEFT JOIN (SELECT K.CustomerKey, I.PurchaseOrder, SUM(I.Amount) AS Used, MAX(I.DocumentDate) AS LastDate
  FROM #customer K
  CROSS APPLY dbo.PurchaseOrderUse(K.CustomerKey) I
  GROUP BY K.CustomerKey, I.PurchaseOrder) U ON U.CustomerKey = P.CustomerKey AND U.PurchaseOrder = P.PurchaseOrder
GO
