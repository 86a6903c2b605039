IF OBJECT_ID('dbo.RP_EXP049', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_EXP049
GO
-- Customers' payments of a batch that isn't posted, and what becomes of each: the documents that it settles, and the rest
-- on account. Of cards only the last four digits.
CREATE PROCEDURE dbo.RP_EXP049 @batch int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(P.document_id) AS PaymentKey, C.Customer_Name AS Customer, P.document_date AS Date, P.Amount AS Paid,
  P.Reference, P.CHECK_BANK AS Bank, RIGHT(RTRIM(P.CHECK_ACCOUNT), 4) AS BankAccount,
  CASE P.PAYMENT_METHOD
    WHEN 'CC' THEN 'Card ...' + RIGHT(RTRIM(P.CHARGE_ACCOUNT), 4)
    WHEN 'CA' THEN 'Cash'
    ELSE 'Check ' + ISNULL(P.Check_Number, '')
  END AS Method,
  ISNULL(RTRIM(A.applied_document_id), 'On account') AS Applied, D.DocumentDate AS AppliedDate,
  D.AmountBalance AS Open_Balance, A.Amount
FROM dbo.AR_PENDING_PAYMENT P
LEFT JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = P.primary_billing_id
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = B.CustomerKey
CROSS APPLY (SELECT applied_document_id, Amount
  FROM dbo.AR_PENDING_PAYMENT_APPLY
  WHERE document_id = P.document_id
  UNION ALL
  SELECT NULL, P.Amount - ISNULL(SUM(Amount), 0)
  FROM dbo.AR_PENDING_PAYMENT_APPLY
  WHERE document_id = P.document_id
  HAVING P.Amount <> ISNULL(SUM(Amount), 0)) A
LEFT JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = A.applied_document_id
WHERE P.batch_id = @batch
ORDER BY P.document_id, CASE WHEN A.applied_document_id IS NULL THEN 1 ELSE 0 END, A.applied_document_id
GO
