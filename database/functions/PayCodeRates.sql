IF OBJECT_ID('dbo.PayCodeRates') IS NOT NULL DROP FUNCTION dbo.PayCodeRates
GO
-- What an assignment pays and bills for a further pay code: its own rates, or those of its order. No row: it has none.
-- Who enters the rate of one code stores all others with 0, which is none either.
CREATE FUNCTION dbo.PayCodeRates (@assignment char(8), @order char(8), @code nvarchar(10)) RETURNS TABLE AS
RETURN
SELECT RatePay, RateBill, VendorPay
FROM (SELECT TOP 1 RatePay, RateBill, VendorPay
  FROM (SELECT 1 AS Place, RatePay, RateBill, VendorPay
    FROM dbo.OrderAssignmentPayCodes
    WHERE ASSIGNMENT_ID = @assignment AND PayCode = @code
    UNION ALL
    SELECT 2, RatePay, RateBill, RatePay
    FROM dbo.OrderMasterPayCodes
    WHERE ORDER_ID = @order AND PayCode = @code) R
  ORDER BY Place) F
WHERE RatePay <> 0 OR RateBill <> 0 OR VendorPay <> 0
GO
