IF OBJECT_ID('dbo.JEX_CONTEXTBROWSER', 'P') IS NOT NULL DROP PROCEDURE dbo.JEX_CONTEXTBROWSER
GO
-- The records around a record. Rows 1 to 6: employee, customer, division, contact, order, assignment, each with a title
-- and ten lines; row 7 is empty; row 8 holds the six keys from its second column on.
CREATE PROCEDURE dbo.JEX_CONTEXTBROWSER @employee char(8), @customer char(8), @division char(8), @contact char(8),
  @order char(8), @assignment char(8) AS
SET NOCOUNT ON
IF @assignment > ''
  SELECT @employee = ISNULL(@employee, Employee_ID), @order = ISNULL(@order, Order_ID)
  FROM dbo.OrderAssignment
  WHERE Assignment_ID = @assignment
IF @order > ''
  SELECT @division = ISNULL(@division, Division_ID), @contact = ISNULL(@contact, dbo.OrderContact(@order))
  FROM dbo.OrderMaster
  WHERE Order_ID = @order
IF @contact > ''
  SELECT @division = ISNULL(@division, Division_ID) FROM dbo.ContactMaster WHERE Contact_ID = @contact
IF @division > ''
  SELECT @customer = ISNULL(@customer, Customer_ID) FROM dbo.DivisionMaster WHERE Division_ID = @division

CREATE TABLE #lines (Line int, Title nvarchar(200), D1 nvarchar(300), D2 nvarchar(300), D3 nvarchar(300),
  D4 nvarchar(300), D5 nvarchar(300), D6 nvarchar(300), D7 nvarchar(300), D8 nvarchar(300), D9 nvarchar(300),
  D10 nvarchar(300))
INSERT INTO #lines
SELECT 1, RTRIM(First_Name) + ' ' + RTRIM(Last_Name), 'Phone ' + dbo.FMTPHONE(Phone),
  'Mobile ' + dbo.FMTPHONE(MobilePhone), InternetSMTPEmail, Address1, RTRIM(City) + ', ' + StateCode + ' ' + PostalCode,
  'Service areas ' + service_area, 'Specialties ' + Specialty,
  CASE WHEN Status = '1' THEN 'Active' ELSE 'Inactive' END,
  'Active assignments ' + CONVERT(nvarchar(12), Assignment_Active_Count), 'Owner ' + UserOwner
FROM dbo.EmployeeMaster
WHERE Employee_ID = @employee
UNION ALL
SELECT 2, Customer_Name, Legal_Name, InternetSMTPEmail, InternetHTTPWeb, 'Industry ' + Industry_Code,
  CASE WHEN DoNotService = 1 THEN 'Do not service' ELSE '' END,
  UserDefined1, UserDefined2, UserDefined3, '', ''
FROM dbo.CustomerMaster
WHERE Customer_ID = @customer
UNION ALL
SELECT 3, Division_Name, 'Phone ' + dbo.FMTPHONE(Phone), InternetSMTPEmail, Address1, Address2,
  RTRIM(City) + ', ' + StateCode + ' ' + PostalCode, 'Branch ' + Branch_ID, 'Service ' + User_Service,
  'Sales ' + User_Sales, alert_message, ''
FROM dbo.DivisionMaster
WHERE Division_ID = @division
UNION ALL
SELECT 4, RTRIM(First_Name) + ' ' + RTRIM(Last_Name), Title, 'Phone ' + dbo.FMTPHONE(Phone),
  'Mobile ' + dbo.FMTPHONE(MobilePhone), InternetSMTPEmail, Address1, RTRIM(City) + ', ' + StateCode + ' ' + PostalCode,
  'Owner ' + UserOwner, '', '', ''
FROM dbo.ContactMaster
WHERE Contact_ID = @contact
UNION ALL
SELECT 5, ISNULL(O.Position_Title, 'Order ' + O.Order_ID),
  CASE WHEN O.OrderType LIKE 'C%' THEN 'Career order ' ELSE 'Temporary order ' END + O.Order_ID,
  S.Description, 'Start ' + CONVERT(nvarchar(10), O.Start_DateTime, 101),
  'Estimated end ' + CONVERT(nvarchar(10), O.End_Estimate_Date, 101),
  'Needed ' + CONVERT(nvarchar(12), O.quantity_needed), 'Assigned ' + CONVERT(nvarchar(12), O.Filled),
  'Pay ' + CONVERT(nvarchar(20), O.RateRGPay), 'Bill ' + CONVERT(nvarchar(20), O.RateRGBill), 'PO ' + O.PurchaseOrder,
  'Owner ' + O.User_Owner
FROM dbo.OrderPlaces O
LEFT JOIN dbo.IO_OrderStatus S ON S.Code = O.Status
WHERE O.Order_ID = @order
UNION ALL
SELECT 6, 'Assignment ' + CONVERT(nvarchar(12), AssignmentNumber),
  'Start ' + CONVERT(nvarchar(10), Start_DateTime, 101),
  'Estimated end ' + CONVERT(nvarchar(10), End_Estimate_Date, 101),
  'Ended ' + CONVERT(nvarchar(10), End_Actual_Date, 101), 'Pay ' + CONVERT(nvarchar(20), RateRGPay),
  'Bill ' + CONVERT(nvarchar(20), RateRGBill),
  CASE WHEN IsBookedSoft = 1 THEN 'In processing' ELSE '' END,
  Schedule, 'PO ' + PurchaseOrder, 'Owner ' + OwnerUser, ''
FROM dbo.OrderAssignment
WHERE Assignment_ID = @assignment

SELECT ISNULL(L.Title, '') AS Title, ISNULL(L.D1, '') AS D1, ISNULL(L.D2, '') AS D2, ISNULL(L.D3, '') AS D3,
  ISNULL(L.D4, '') AS D4, ISNULL(L.D5, '') AS D5, ISNULL(L.D6, '') AS D6, ISNULL(L.D7, '') AS D7,
  ISNULL(L.D8, '') AS D8, ISNULL(L.D9, '') AS D9, ISNULL(L.D10, '') AS D10, N.Line
FROM (SELECT 1 AS Line UNION ALL
  SELECT 2
  UNION ALL
  SELECT 3
  UNION ALL
  SELECT 4
  UNION ALL
  SELECT 5
  UNION ALL
  SELECT 6
  UNION ALL
  SELECT 7) N
LEFT JOIN #lines L ON L.Line = N.Line
UNION ALL
SELECT '', ISNULL(@employee, ''), ISNULL(@customer, ''), ISNULL(@division, ''), ISNULL(@contact, ''),
  ISNULL(@order, ''), ISNULL(@assignment, ''), '', '', '', '', 8
ORDER BY 12
GO
