IF OBJECT_ID('dbo.GRID_OrderAssignment_CommissionPlan', 'P') IS NOT NULL
  DROP PROCEDURE dbo.GRID_OrderAssignment_CommissionPlan
GO
-- Assignments of an order, open ones first. Selected is ticked on the screen.
CREATE PROCEDURE dbo.GRID_OrderAssignment_CommissionPlan @sort nvarchar(100) = '1 DESC,2', @order char(8) = NULL,
  @plan bit = 1 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT
  CASE WHEN A.End_Actual_Date IS NULL THEN 'Yes' ELSE 'No' END AS Active,
  RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee, 0 AS Selected,
  DATEADD(day, DATEDIFF(day, 0, A.Start_DateTime), 0) AS Start, A.End_Actual_Date AS [End],
  A.End_Estimate_Date AS [Estimated End],
  CASE WHEN A.IsBookedSoft = 1 THEN 'Yes' ELSE '' END AS [Soft Booked],
  A.RateRGPay AS [Pay Rate], A.RateRGBill AS [Bill Rate], T.Description AS Reason,
  A.CommissionPlan AS [Commission Plan], A.AssignmentNumber AS Number, A.Assignment_ID AS [Assignment ID]
INTO #rows
FROM dbo.OrderAssignment A
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
LEFT JOIN dbo.IO_TerminationCode T ON T.Code = A.End_Actual_Reason
WHERE A.Order_ID = @order
IF @plan = 0 ALTER TABLE #rows DROP COLUMN [Commission Plan]
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
