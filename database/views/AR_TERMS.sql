IF OBJECT_ID('dbo.AR_TERMS', 'V') IS NOT NULL DROP VIEW dbo.AR_TERMS
GO
-- What the terms of an invoice let off when it is paid until LastDay. Some customers take the percentage from the total:
-- who keeps back no more than Most has paid, but for the difference.
CREATE VIEW dbo.AR_TERMS AS
SELECT DocumentKey, LastDay, Discount, CASE WHEN OfTotal > Discount THEN OfTotal ELSE Discount END AS Most
FROM (SELECT I.DocumentKey, DATEADD(day, T.DiscountDays, I.DocumentDate) AS LastDay,
    CONVERT(money,
      ROUND(T.DiscountPercent / 100
          * (T.IsPurchases * I.SalesAmount - T.IsDiscount * I.DiscountAmount + T.IsTax * I.TaxAmount), 2)) AS Discount,
    CONVERT(money, ROUND(T.DiscountPercent / 100 * I.Amount, 2)) AS OfTotal
  FROM dbo.AR_INVOICE I
  JOIN dbo.CodeRMPaymentTerms T ON T.Code = I.TermsCode
  WHERE T.DiscountType = 'DAYS' AND T.DiscountCalc = 'PERCENT') D
WHERE Discount > 0
GO
