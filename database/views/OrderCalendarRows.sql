IF OBJECT_ID('dbo.OrderCalendarRows', 'V') IS NOT NULL DROP VIEW dbo.OrderCalendarRows
GO
-- Scheduled days of orders with the people needed and assigned, as the calendars of customers and divisions show them.
-- An order that has ended needs nobody afterwards.
CREATE VIEW dbo.OrderCalendarRows AS
SELECT S.Start_DateTime AS Start, DATEADD(minute, S.duration_minutes, S.Start_DateTime) AS [End],
  S.ORDER_ID AS [Order ID], S.quantity_needed AS Needed, C.Assigned,
  CASE WHEN S.quantity_needed > C.Assigned THEN S.quantity_needed - C.Assigned ELSE 0 END AS Short,
  ISNULL(O.Position_Title, J.Billing_Description) AS Position,
  D.Division_Name AS Division, M.Customer_Name AS Customer, S.Start_Date AS Day,
  O.Customer_ID AS [Customer ID], O.Division_ID AS [Division ID]
FROM dbo.ORDER_SCHEDULE S
JOIN dbo.OrderMaster O ON O.Order_ID = S.ORDER_ID
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = O.Division_ID
LEFT JOIN dbo.CustomerMaster M ON M.Customer_ID = O.Customer_ID
CROSS APPLY (SELECT COUNT(*) AS Assigned FROM dbo.FilledShifts A
  WHERE A.ORDER_ID = S.ORDER_ID AND A.Start_DateTime = S.Start_DateTime) C
WHERE O.End_Actual_date IS NULL OR S.Start_Date <= O.End_Actual_date
GO
