IF OBJECT_ID('dbo.JexAIM_CARD_FORMAT2', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_CARD_FORMAT2
GO
-- The lines of a timecard: every pay code with what was entered for it. Codes that feed a health-coverage fee stand
-- together, each with the fee's code, kind and rate.
CREATE PROCEDURE dbo.JexAIM_CARD_FORMAT2 @timecard int, @unused int = NULL, @assignment char(8) = '' AS
SET NOCOUNT ON
SELECT P.Code, P.Description, ISNULL(D.PayUnits, 0) AS PayUnits, ISNULL(D.PayRate, 0) AS PayRate, ISNULL(D.PayExtended, 0) AS PayExtended, ISNULL(D.BillUnits, 0) AS BillUnits, ISNULL(D.BillRate, 0) AS BillRate,
       ISNULL(D.BillExtended, 0) AS BillExtended, '' AS Own1, '' AS Own2, '' AS Own3, '' AS Own4, '' AS Free1, '' AS Free2, ISNULL(D.TimecardDetailKey, 0) AS LineKey, ISNULL(D.VendorKey, '') AS VendorMark,
       ISNULL(D.VendorCode, '') AS VendorCode, D.VendorUnits, D.VendorRate, D.VendorExtended, CONVERT(int, P.IsAmountOnly) AS IsFlat, CONVERT(int, P.IsCopyPay) AS CopiesPay, ISNULL(D.discount_amount, 0) AS DiscountAmount,
       ISNULL(D.discount_type, '') AS DiscountType, ISNULL(D.Reference, '') AS Reference, ISNULL(D.InvoiceField01Data, '') AS Field1, ISNULL(D.InvoiceField02Data, '') AS Field2, ISNULL(D.InvoiceField03Data, '') AS Field3,
       ISNULL(P.aca_fee_copy_billunits_code, '') AS FeeCode, ISNULL(A.ACAFee_IsPercentOrAmount, 'A') AS FeeKind, '' AS Free3, ISNULL(A.ACAFee_Amount, 0) AS FeeRate
FROM dbo.CodePayBill P
LEFT JOIN dbo.AIM_TimecardDetail D ON D.TimecardKey = @timecard AND D.PayBillCode = P.Code
LEFT JOIN dbo.OrderAssignment A ON A.Assignment_ID = @assignment
ORDER BY CASE WHEN P.aca_fee_copy_billunits_code > '' THEN 1 ELSE 0 END, P.aca_fee_copy_billunits_code, P.SortOrder, P.Code
GO
