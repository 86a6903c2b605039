IF OBJECT_ID('dbo.GRID_LIST_ASSIGNMENT_TAMSIN', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_ASSIGNMENT_TAMSIN
GO
-- Assignments of a period whose customers can be asked how satisfied they are: by mail the supervisor, unless that is
-- somebody who has left.
CREATE PROCEDURE dbo.GRID_LIST_ASSIGNMENT_TAMSIN @sort nvarchar(100) = '3', @user nvarchar(36) = '*',
  @from datetime = NULL, @to datetime = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 0 AS [Select],
  CASE WHEN S.InternetSMTPEmail > '' THEN '0' ELSE '' END AS [Email ?],
  RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee, C.Customer_Name AS Customer,
  ISNULL(O.Position_Title, J.Billing_Description) AS [Job Title],
  DATEADD(day, DATEDIFF(day, 0, A.Start_DateTime), 0) AS Start,
  A.End_Actual_Date AS [End], A.Tamsin_Merit_Printed AS [Last Printed], O.User_Owner AS Owner,
  S.InternetSMTPEmail AS [Email Address], A.Assignment_ID AS [Assignment ID]
INTO #rows
FROM dbo.BegunAssignments A
JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = A.Customer_ID
LEFT JOIN dbo.PresentContacts S ON S.Contact_ID = O.SupervisorContactKey AND S.Customer_ID = O.Customer_ID
WHERE (@user = '*' OR O.User_Owner = @user)
  AND ISNULL(A.End_Actual_Date, GETDATE()) >= ISNULL(@from, '19000101')
  AND A.Start_DateTime < DATEADD(day, 1, ISNULL(@to, '99981231'))
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
