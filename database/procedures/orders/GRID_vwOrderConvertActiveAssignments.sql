IF OBJECT_ID('dbo.GRID_vwOrderConvertActiveAssignments', 'P') IS NOT NULL
  DROP PROCEDURE dbo.GRID_vwOrderConvertActiveAssignments
GO
-- Open assignments of a temporary order that can become placements. Convert is ticked on the screen.
CREATE PROCEDURE dbo.GRID_vwOrderConvertActiveAssignments @sort nvarchar(100) = '1', @order char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Name,
  DATEADD(day, DATEDIFF(day, 0, A.Start_DateTime), 0) AS Start, 0 AS [Convert], A.RateRGPay AS [Pay Rate],
  A.RateRGBill AS [Bill Rate], A.Assignment_ID AS [Assignment ID]
INTO #rows
FROM dbo.OrderAssignment A JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
WHERE A.Order_ID = @order AND A.End_Actual_Date IS NULL AND A.IsBookedSoft = 0
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
