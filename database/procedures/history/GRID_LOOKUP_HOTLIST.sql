IF OBJECT_ID('dbo.GRID_LOOKUP_HOTLIST', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_HOTLIST
GO
-- Employees on the hot list. Inactive ones are left out where the agency wants it so.
CREATE PROCEDURE dbo.GRID_LOOKUP_HOTLIST @sort nvarchar(100) = '1', @search nvarchar(50) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT E.hotdate AS [Hot Date], RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Name, E.hotcomment AS Comment,
  E.Specialty, E.Phone, E.MobilePhone AS [Mobile Phone], E.City, E.branch_id AS Branch, E.UserOwner AS Owner,
  E.Assignment_Active_Count AS Assignments, V.Last_Date_Available AS [Available Until], E.InternetSMTPEmail AS Email,
  E.Status, E.Employee_ID AS [Employee ID]
INTO #rows
FROM dbo.EmployeeMaster E
LEFT JOIN dbo.EmployeeAvailability V ON V.Employee_ID = E.Employee_ID
WHERE E.hotdate IS NOT NULL AND (E.Status = '1' OR dbo.ConfigYes('Korvel\Employee\HotListFilterInactive') = 0)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
