IF OBJECT_ID('dbo.GRID_vwEmployeeQuillon', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwEmployeeQuillon
GO
-- Open orders whose match holds the employee. Of an order that is planned by the day, Needed is how many people its
-- worst day lacks.
CREATE PROCEDURE dbo.GRID_vwEmployeeQuillon @sort nvarchar(100) = '4', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT D.PercentMatch AS [Match %], R.State AS Response, ISNULL(O.Position_Title, J.Billing_Description) AS [Job Title],
  DATEADD(day, DATEDIFF(day, 0, O.Start_DateTime), 0) AS Start,
  ISNULL((SELECT MAX(S.Short) FROM dbo.OrderCalendarRows S
      WHERE S.[Order ID] = O.Order_ID AND S.Day >= dbo.AgencyDay()),
    O.quantity_needed - O.Quantity_Active_Count) AS Needed,
  C.Customer_Name AS Customer, O.branch_id AS Branch, O.Order_ID AS [Order ID]
INTO #rows
FROM dbo.QuillonDetail D
JOIN dbo.QuillonSearches S ON S.QuillonKey = D.QuillonKey
JOIN dbo.OrderMaster O ON O.Order_ID = S.OrderKey AND O.Status IN ('1', '3')
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = O.Customer_ID
LEFT JOIN dbo.QuillonResponse R ON R.QuillonKey = D.QuillonKey AND R.Employee_ID = D.Employee_ID
WHERE D.Employee_ID = @employee
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
