IF OBJECT_ID('dbo.GRID_vwOrderAssignment', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwOrderAssignment
GO
-- Assignments of an order.
CREATE PROCEDURE dbo.GRID_vwOrderAssignment @sort nvarchar(100) = '1', @order char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee, E.Phone,
  DATEADD(day, DATEDIFF(day, 0, A.Start_DateTime), 0) AS Start, A.End_Estimate_Date AS [Estimated End],
  A.End_Actual_Date AS [End], T.Description AS Reason, A.RateRGPay AS [Pay Rate], A.RateRGBill AS [Bill Rate],
  CONVERT(int, A.IsBookedSoft) AS [Soft Booked], A.AssignmentNumber AS Number, A.Assignment_ID AS [Assignment ID]
INTO #rows
FROM dbo.OrderAssignment A
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
LEFT JOIN dbo.IO_TerminationCode T ON T.Code = A.End_Actual_Reason
WHERE A.Order_ID = @order
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
