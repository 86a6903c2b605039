IF OBJECT_ID('dbo.GRID_WEB_TIMECARD_SUMMARY', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_WEB_TIMECARD_SUMMARY
GO
-- Web timecards that wait for import, by branch, customer and week, with the hours in each status; those of the
-- branches that the user may see.
CREATE PROCEDURE dbo.GRID_WEB_TIMECARD_SUMMARY @sort nvarchar(100) = '4', @branch nvarchar(8) = NULL,
  @customer char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 0 AS [Select], W.BranchKey AS Branch, W.CustomerKey AS [Customer ID], MAX(C.Customer_Name) AS Customer,
  W.WeekEnding AS [Week Ending], COUNT(DISTINCT W.AssignmentKey) AS Timecards,
  SUM(H.Units) AS Hours,
  SUM(CASE W.Status WHEN '0' THEN H.Units END) AS Editing,
  SUM(CASE W.Status WHEN 'P' THEN H.Units END) AS Pending,
  SUM(CASE W.Status WHEN 'A' THEN H.Units END) AS Approved,
  SUM(CASE W.Status WHEN 'R' THEN H.Units END) AS Rejected
INTO #rows
FROM dbo.WebTimecard W
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = W.CustomerKey
LEFT JOIN dbo.CodesOfHours K ON K.Code = W.PayBillCode
CROSS APPLY (SELECT CASE WHEN K.Code IS NULL THEN 0 ELSE W.Units END AS Units) H -- zero: only expenses wait
WHERE W.IsImported = 0
  AND (@branch IS NULL OR W.BranchKey = @branch)
  AND (@customer IS NULL OR W.CustomerKey = @customer)
  AND (ISNULL(W.BranchKey, '') = ''
    OR W.BranchKey IN (SELECT BranchKey FROM dbo.SecurityFilterUserBranches)
    OR EXISTS (SELECT * FROM dbo.JexSysConfig WHERE ConfigKey = 'Security\BranchFilter' AND ValueString = 'NONE'))
GROUP BY W.BranchKey, W.CustomerKey, W.WeekEnding
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
