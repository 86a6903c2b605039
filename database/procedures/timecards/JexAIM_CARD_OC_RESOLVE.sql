IF OBJECT_ID('dbo.JexAIM_CARD_OC_RESOLVE', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_CARD_OC_RESOLVE
GO
-- The same for a placement, with the same columns: its fee is the bill rate of the career line, and there is no other.
-- An invoice amount of 0 is none: then the actual fee is charged. The vendor gets its fee with the first part of it.
CREATE PROCEDURE dbo.JexAIM_CARD_OC_RESOLVE @record char(8), @timecard int = -1 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT E.Employee_ID AS EmployeeKey, RTRIM(E.First_Name) + ' ' + RTRIM(E.Last_Name) AS Employee,
  P.Employee_ID AS PayrollKey, P.CheckHandlingCode AS CheckHandling,
  RTRIM(C.Customer_Name) + ' / ' + RTRIM(D.Division_Name) + ISNULL(': ' + RTRIM(O.Position_Title), '') AS Description,
  O.Billing_Code AS BillingCode, J.Billing_Description AS BillingDescription, O.Processing_Comment AS Processing,
  (SELECT ValueString FROM dbo.JexSysConfig WHERE ConfigKey = 'TimeCardManager\PayCode\Career') AS RegularCode,
  0 AS RegularPay, ISNULL(NULLIF(K.InvoiceAmount, 0), K.ActualFee) AS RegularBill,
  CASE WHEN F.Amount > 0 THEN F.Amount ELSE 0 END AS RegularVendor,
  '' AS OvertimeCode, 0 AS OvertimePay, 0 AS OvertimeBill, 0 AS OvertimeVendor, '' AS DoubleCode, 0 AS DoublePay,
  0 AS DoubleBill, 0 AS DoubleVendor, K.VendorKey, V.Vendor_Name AS VendorName, O.BillingProfileKey AS BillingProfile,
  ISNULL(T.PONumber, O.PurchaseOrder) AS PurchaseOrder,
  CASE WHEN O.PurchaseOrderRequired = 1 OR B.PurchaseOrderRequired = 1 THEN 1 ELSE 0 END AS NeedsPurchaseOrder,
  ISNULL(O.WCState, D.StateCode) AS WorkState
FROM dbo.OrderMaster O
JOIN dbo.OrderCareer K ON K.Order_ID = O.Order_ID
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = K.Employee_ID
LEFT JOIN dbo.EmployeePRMaster P ON P.Employee_ID = E.Employee_ID
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = O.Customer_ID
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = O.Division_ID
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
LEFT JOIN dbo.VendorAffiliated V ON V.Vendor_ID = K.VendorKey
LEFT JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = O.BillingProfileKey
LEFT JOIN dbo.AIM_Timecard T ON T.TimecardKey = @timecard AND T.OrderKey = O.Order_ID
CROSS APPLY (SELECT K.VendorFee - ISNULL(SUM(L.VendorExtended), 0) AS Amount
  FROM dbo.AIM_Timecard X
  JOIN dbo.AIM_Batch G ON G.BatchKey = X.BatchKey
  JOIN dbo.AIM_TimecardDetail L ON L.TimecardKey = X.TimecardKey AND L.VendorKey = K.VendorKey
  WHERE X.OrderKey = O.Order_ID
    AND ISNULL(X.AssignmentKey, '') = ''
    AND X.EmployeeKey = K.Employee_ID
    AND X.TimecardKey <> @timecard
    AND (G.BillingStatus <> '700'
      OR EXISTS (SELECT * FROM dbo.AR_INVOICE_DETAIL
        WHERE TimecardDetailKey = L.TimecardDetailKey AND VoidDate IS NULL))) F
WHERE O.Order_ID = @record
GO
