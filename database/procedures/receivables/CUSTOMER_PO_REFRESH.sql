IF OBJECT_ID('dbo.CUSTOMER_PO_REFRESH', 'P') IS NOT NULL DROP PROCEDURE dbo.CUSTOMER_PO_REFRESH
GO
-- Counts anew how much of their purchase orders the customers of a batch, or one customer, have used.
CREATE PROCEDURE dbo.CUSTOMER_PO_REFRESH @batch int, @customer char(8) = NULL AS
SET NOCOUNT, ARITHABORT ON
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
LEFT JOIN (SELECT I.CustomerKey, ISNULL(L.PurchaseOrder, I.PurchaseOrder) AS PurchaseOrder, SUM(L.ARAmount) AS Used,
    MAX(I.DocumentDate) AS LastDate
  FROM dbo.AR_INVOICE I
  JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = I.DocumentKey
  JOIN dbo.AR_INVOICE_DETAIL L ON L.DocumentKey = I.DocumentKey
  WHERE D.VoidDate IS NULL
    AND L.VoidDate IS NULL
    AND I.CustomerKey IN (SELECT @customer UNION ALL SELECT CustomerKey FROM dbo.AR_DOCUMENT WHERE BatchKey = @batch)
  GROUP BY I.CustomerKey, ISNULL(L.PurchaseOrder, I.PurchaseOrder)) U
  ON U.CustomerKey = P.CustomerKey AND U.PurchaseOrder = P.PurchaseOrder
WHERE P.CustomerKey IN (SELECT @customer UNION ALL SELECT CustomerKey FROM dbo.AR_DOCUMENT WHERE BatchKey = @batch)
GO
