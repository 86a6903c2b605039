IF OBJECT_ID('dbo.DiscountTaken') IS NOT NULL DROP FUNCTION dbo.DiscountTaken
GO
-- What a vendor lets off when so much is paid on a day: a payment in time that reaches the discounted amount of a
-- document of which nothing was paid yet settles it. No row without a discount.
CREATE FUNCTION dbo.DiscountTaken (@document int, @paid money, @day datetime) RETURNS TABLE AS RETURN (
SELECT Amount - @paid AS Discount
FROM dbo.AP_DOCUMENT
WHERE document_id = @document AND @day <= discount_date AND Balance = Amount
  AND discount_amount > 0 AND discount_amount <= @paid AND @paid < Amount
)
GO
