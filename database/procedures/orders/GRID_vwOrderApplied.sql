IF OBJECT_ID('dbo.GRID_vwOrderApplied', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwOrderApplied
GO
-- People who applied for an order on the web portal.
CREATE PROCEDURE dbo.GRID_vwOrderApplied @sort nvarchar(100) = '1', @order char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Name, E.Phone, E.InternetSMTPEmail AS Email,
  K.Description AS Status, P.Review_Status AS [Status Code], P.Employee_ID AS [Employee ID], E.City,
  P.Order_ID AS [Order ID]
INTO #rows
FROM dbo.portal_jobs_applied P
JOIN dbo.EmployeeMaster E ON E.Employee_ID = P.Employee_ID
LEFT JOIN dbo.CodeEmployeeAppliedStatus K ON K.Code = P.Review_Status
WHERE P.Order_ID = @order
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
