IF OBJECT_ID('dbo.GRID_vwFennickResultList', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwFennickResultList
GO
-- Employees whose resume or biography a search has found.
CREATE PROCEDURE dbo.GRID_vwFennickResultList @sort nvarchar(100) = '2', @search char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT '0' AS [Select], RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Name, 'Employee' AS Owner,
  CASE W.ObjectType WHEN 'BIO' THEN 'Biography' ELSE 'Resume' END AS [Found In],
  E.Phone, E.MobilePhone AS [Mobile Phone], E.City, E.StateCode AS State, E.Specialty,
  E.InternetSMTPEmail AS [Email Address], E.branch_id AS Branch, E.Assignment_Active_Count AS Assignments,
  V.First_Date_Available AS Available,
  (SELECT MAX(H.Actual_DateTime) FROM dbo.History H WHERE H.Employee_ID = E.Employee_ID) AS [Last Contact],
  S.Description AS Status, W.ObjectType AS [Object Type], E.Employee_ID AS [Employee ID], W.ObjectKey,
  E.MobilePhone + '@' + C.DomainName AS [SMS Email Address], '' AS [History ID], 'EM' AS [Owner Key]
INTO #rows
FROM dbo.WORK_FennickResults W
JOIN dbo.EmployeeMaster E ON E.Employee_ID = W.Employee_ID
LEFT JOIN dbo.IO_EmployeeStatus S ON S.Code = E.Status
LEFT JOIN dbo.EmployeeAvailability V ON V.Employee_ID = E.Employee_ID
LEFT JOIN dbo.CodeSMSCarrier C ON C.Code = E.SMSCarrier AND C.DomainName > ''
WHERE W.SearchKey = @search
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
