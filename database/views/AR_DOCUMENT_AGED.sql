IF OBJECT_ID('dbo.AR_DOCUMENT_AGED', 'V') IS NOT NULL DROP VIEW dbo.AR_DOCUMENT_AGED
GO
-- What is open of each receivable today, and in which of the four columns of aging it stands; payments and credits are
-- negative. What was written off was never paid, but for the discount of its terms.
CREATE VIEW dbo.AR_DOCUMENT_AGED AS
SELECT DocumentKey, BillingProfileKey, CustomerKey, DocumentDate, Amount, AmountBalance, Balance, PaidDate,
  CASE WHEN Age <= 30 THEN Balance ELSE 0 END AS AgingBin1,
  CASE WHEN Age BETWEEN 31 AND 60 THEN Balance ELSE 0 END AS AgingBin2,
  CASE WHEN Age BETWEEN 61 AND 90 THEN Balance ELSE 0 END AS AgingBin3,
  CASE WHEN Age > 90 THEN Balance ELSE 0 END AS AgingBin4
FROM (SELECT DocumentKey, BillingProfileKey, CustomerKey, DocumentDate, Amount, AmountBalance,
    DATEDIFF(day, DocumentDate, GETDATE()) AS Age,
    CASE
      WHEN WriteOffAmount = 0
        OR IsWriteOffRecovered = 1
        OR WriteOffAmount = (SELECT Amount FROM dbo.TermsTaken(DocumentKey)) THEN PaidDate
    END AS PaidDate,
    CASE WHEN LEFT(DocumentKey, 3) IN ('CRM', 'PMT') THEN -AmountBalance ELSE AmountBalance END AS Balance
  FROM dbo.AR_DOCUMENT
  WHERE VoidDate IS NULL) D
GO
