IF OBJECT_ID('dbo.JexAIM_TimeCardList', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_TimeCardList
GO
-- Timecards of a batch, with the vendor that is paid for the hours: the assignment may have another one by now.
CREATE PROCEDURE dbo.JexAIM_TimeCardList @batch int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee, C.Customer_Name AS Customer, T.TimecardKey,
  T.DocumentNumber AS Document, T.WeekEnding AS WeekEnding, ISNULL(O.WCState, O.UCState) AS WCState,
  V.Vendor_Name AS Vendor
FROM dbo.AIM_Timecard T
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = T.EmployeeKey
LEFT JOIN dbo.OrderMaster O ON O.Order_ID = T.OrderKey
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = O.Customer_ID
OUTER APPLY (SELECT MAX(VendorKey) AS VendorKey FROM dbo.AIM_TimecardDetail WHERE TimecardKey = T.TimecardKey) D
LEFT JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.VendorKey
WHERE T.BatchKey = @batch
ORDER BY Employee, T.TimecardKey
GO
