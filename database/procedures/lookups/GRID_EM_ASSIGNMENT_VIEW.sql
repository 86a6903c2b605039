IF OBJECT_ID('dbo.GRID_EM_ASSIGNMENT_VIEW', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_EM_ASSIGNMENT_VIEW
GO
-- Assignments of an employee, of one branch when it is given.
CREATE PROCEDURE dbo.GRID_EM_ASSIGNMENT_VIEW @sort nvarchar(100) = '3 DESC', @employee char(8) = NULL,
  @branch nvarchar(8) = NULL AS
SET NOCOUNT ON
SELECT C.Customer_Name AS Customer, ISNULL(B.Billing_Description, O.Position_Title) AS [Job Title],
  DATEADD(day, DATEDIFF(day, 0, A.Start_DateTime), 0) AS Start, A.End_Actual_Date AS [End], A.RateRGPay AS [Pay Rate],
  A.RateRGBill AS [Bill Rate], A.AssignmentNumber AS Number,
  CASE WHEN A.End_Actual_Date IS NULL THEN '1' ELSE '0' END AS [Open],
  O.branch_id AS Branch, A.Assignment_ID AS [Assignment Key]
INTO #rows
FROM dbo.OrderAssignment A
JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
JOIN dbo.CustomerMaster C ON C.Customer_ID = A.Customer_ID
LEFT JOIN dbo.JobBillCode B ON B.Billing_Code = O.Billing_Code
WHERE A.Employee_ID = @employee AND (ISNULL(@branch, '') = '' OR O.branch_id = @branch)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
