IF OBJECT_ID('dbo.JexAIM_BATCHRECAST', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_BATCHRECAST
GO
-- Prices the timecards of a batch anew with the present rates of their assignments. Other lines than regular, overtime
-- and double time keep their rates.
CREATE PROCEDURE dbo.JexAIM_BATCHRECAST @batch int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
UPDATE D SET PayRate = R.Pay, BillRate = R.Bill, PayExtended = ROUND(D.PayUnits * R.Pay, 2), BillExtended = ROUND(D.BillUnits * R.Bill, 2)
FROM dbo.AIM_TimecardDetail D
JOIN dbo.AIM_Timecard T ON T.TimecardKey = D.TimecardKey
JOIN dbo.AIM_Batch B ON B.BatchKey = T.BatchKey
JOIN dbo.OrderAssignment A ON A.Assignment_ID = T.AssignmentKey
JOIN (VALUES ('RG', 'RegularCode'), ('OT', 'OvertimeCode'), ('DT', 'DoubletimeCode')) K (Kind, Name) ON 1 = 1
JOIN dbo.JexSysConfig C ON C.ConfigKey = 'TimeCardManager\PayCode\' + K.Name AND C.ValueString = D.PayBillCode
CROSS APPLY (SELECT CASE K.Kind WHEN 'RG' THEN A.RateRGPay WHEN 'OT' THEN A.RateOTPay ELSE A.RateDTPay END AS Pay, CASE K.Kind WHEN 'RG' THEN A.RateRGBill WHEN 'OT' THEN A.RateOTBill ELSE A.RateDTBill END AS Bill) R
WHERE T.BatchKey = @batch AND B.PayrollStatus IN ('0', '1', '7', '8', 'N/A') AND B.BillingStatus IN ('0', '1', '7', '8') AND D.VendorKey IS NULL
UPDATE dbo.AIM_Batch SET PayrollStatus = CASE WHEN PayrollStatus IN ('1', '7', '8') THEN '0' ELSE PayrollStatus END, BillingStatus = CASE WHEN BillingStatus IN ('1', '7', '8') THEN '0' ELSE BillingStatus END
WHERE BatchKey = @batch
GO
