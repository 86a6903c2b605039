IF OBJECT_ID('dbo.GRID_WEB_TIMECARD_DETAIL', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_WEB_TIMECARD_DETAIL
GO
-- The web timecards of a branch, customer and week that wait for import.
CREATE PROCEDURE dbo.GRID_WEB_TIMECARD_DETAIL @sort nvarchar(100) = '1', @branch nvarchar(8) = NULL,
  @customer char(8) = NULL, @weekEnding datetime = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee,
  ISNULL(O.Position_Title, J.Billing_Description) AS [Job Title],
  A.AssignmentNumber AS Assignment, P.Description AS [Pay Code], W.Units AS Hours,
  CASE W.Status WHEN 'P' THEN 'Pending' WHEN 'A' THEN 'Approved' WHEN 'R' THEN 'Rejected' ELSE 'Editing' END AS Status,
  W.WebTimecardKey AS [Timecard ID]
INTO #rows
FROM dbo.WebTimecard W
LEFT JOIN dbo.OrderAssignment A ON A.Assignment_ID = W.AssignmentKey
LEFT JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
LEFT JOIN dbo.CodePayBill P ON P.Code = W.PayBillCode
WHERE W.IsImported = 0
  AND ISNULL(W.BranchKey, '') = ISNULL(@branch, '')
  AND W.CustomerKey = @customer
  AND W.WeekEnding = @weekEnding
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
