IF OBJECT_ID('dbo.DiscountTaken') IS NOT NULL DROP FUNCTION dbo.DiscountTaken
GO
-- What a vendor lets off when so much more is paid on a day: whatever was paid or credited before, a document of which
-- no more than its discount is left is settled, if all its payments came in time. No row without a discount.
CREATE FUNCTION dbo.DiscountTaken (@document int, @paid money, @day datetime) RETURNS TABLE AS RETURN (
SELECT D.Balance - @paid AS Discount
FROM dbo.AP_DOCUMENT D
WHERE D.document_id = @document AND @day < DATEADD(day, 1, D.discount_date) AND D.discount_amount > 0
  AND D.Balance > @paid AND D.Balance - @paid <= D.Amount - D.discount_amount
  AND NOT EXISTS (SELECT * FROM dbo.AP_APPLY A
    JOIN dbo.AP_DOCUMENT P ON P.document_id = ISNULL(A.from_document_id, A.document_id) AND P.VoidDate IS NULL
    WHERE A.applied_document_id = D.document_id AND P.document_type IN ('PYC', 'PYM')
      AND P.document_date >= DATEADD(day, 1, D.discount_date))
)
GO
