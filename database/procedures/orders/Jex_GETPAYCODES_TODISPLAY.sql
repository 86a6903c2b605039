IF OBJECT_ID('dbo.Jex_GETPAYCODES_TODISPLAY', 'P') IS NOT NULL DROP PROCEDURE dbo.Jex_GETPAYCODES_TODISPLAY
GO
-- Further pay codes with their rates for an order (OM), an assignment (OA) or an offer (UM): as loaded, as accepted, to
-- save. An assignment without rates of its own shows those of its order.
CREATE PROCEDURE dbo.Jex_GETPAYCODES_TODISPLAY @context char(2), @order char(8), @assignment char(8) = '',
  @vendor int = 0 AS
SET NOCOUNT ON
SELECT P.Code, P.SortOrder, R.Pay AS LoadedPay, R.Bill AS LoadedBill, R.Pay AS AcceptedPay, R.Bill AS AcceptedBill,
  R.Pay, R.Bill
FROM dbo.CodePayBill P
LEFT JOIN dbo.OrderMasterPayCodes O ON O.ORDER_ID = @order AND O.PayCode = P.Code
LEFT JOIN dbo.OrderAssignmentPayCodes A ON A.ASSIGNMENT_ID = @assignment AND A.PayCode = P.Code AND @context <> 'OM'
  AND (A.RatePay <> 0 OR A.RateBill <> 0 OR A.VendorPay <> 0)
CROSS APPLY (SELECT CONVERT(nvarchar(20),
      ISNULL(CASE WHEN @vendor = 1 THEN A.VendorPay ELSE A.RatePay END, ISNULL(O.RatePay, 0))) AS Pay,
    CONVERT(nvarchar(20), ISNULL(A.RateBill, ISNULL(O.RateBill, 0))) AS Bill) R
WHERE P.IsShowOnOMAndOA = 1
  AND P.Code NOT IN (SELECT ValueString FROM dbo.JexSysConfig
    WHERE ConfigKey IN ('TimeCardManager\PayCode\RegularCode', 'TimeCardManager\PayCode\OvertimeCode',
        'TimeCardManager\PayCode\DoubletimeCode')
      AND ValueString IS NOT NULL)
ORDER BY P.SortOrder, P.Code
GO
