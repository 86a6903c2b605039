IF OBJECT_ID('dbo.AP_GRID_IMPORT_TIMECARD_TIMECARDS', 'P') IS NOT NULL
  DROP PROCEDURE dbo.AP_GRID_IMPORT_TIMECARD_TIMECARDS
GO
-- The hours of vendors' people in a timecard batch that wait to be imported.
CREATE PROCEDURE dbo.AP_GRID_IMPORT_TIMECARD_TIMECARDS @sort nvarchar(100) = '1,2', @batch int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT V.Vendor_Name AS Vendor, E.Last_name + ', ' + E.First_name AS Employee, O.WeekEnding AS [Week Ending],
  O.PayBillCode AS Code, CONVERT(decimal(12, 2), O.VendorUnits) AS Units, O.VendorRate AS Rate, O.Amount
INTO #rows
FROM dbo.AP_OWED_TIMECARD O
LEFT JOIN dbo.VendorAffiliated V ON V.Vendor_ID = O.Vendor_ID
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = O.EmployeeKey
WHERE O.BatchKey = @batch AND O.Amount <> 0
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
