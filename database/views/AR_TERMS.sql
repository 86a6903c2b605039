IF OBJECT_ID('dbo.AR_TERMS', 'V') IS NOT NULL DROP VIEW dbo.AR_TERMS
GO
-- The Discount that an invoice's terms give for payment until LastDay. Some customers reckon the percentage from the
-- invoice's total and keep back Most: they get the Discount, and owe the difference. An invoice keeps the terms of
-- its day.
CREATE VIEW dbo.AR_TERMS AS
SELECT DocumentKey, LastDay, Discount, CASE WHEN OfTotal > Discount THEN OfTotal ELSE Discount END AS Most
FROM (SELECT I.DocumentKey, DATEADD(day, G.Days, I.DocumentDate) AS LastDay,
    CONVERT(money,
      ROUND(G.Share / 100
          * (T.IsPurchases * I.SalesAmount - T.IsDiscount * I.DiscountAmount + T.IsTax * I.TaxAmount), 2)) AS Discount,
    CONVERT(money, ROUND(G.Share / 100 * I.Amount, 2)) AS OfTotal
  FROM dbo.AR_INVOICE I
  JOIN dbo.CodeRMPaymentTerms T ON T.Code = I.TermsCode
  CROSS APPLY (SELECT ISNULL(I.TermsDays, T.DiscountDays) AS Days,
    COALESCE(I.TermsPercent,
      CASE WHEN T.DiscountType = 'DAYS' AND T.DiscountCalc = 'PERCENT' THEN T.DiscountPercent END) AS Share) G) D
WHERE Discount > 0
GO
