IF OBJECT_ID('dbo.RP_OM002', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_OM002
GO
-- Orders taken in a time, and how many people they got.
CREATE PROCEDURE dbo.RP_OM002 @from datetime, @to datetime, @branch nvarchar(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT B.BranchName, O.Taken_DateTime AS Taken, RTRIM(O.Order_ID) AS OrderKey, O.Position_Title AS Position,
  C.Customer_Name AS Customer, O.quantity_needed AS Needed,
  (SELECT COUNT(DISTINCT A.Employee_ID) FROM dbo.OrderAssignment A WHERE A.Order_ID = O.Order_ID) AS Placed,
  O.End_Actual_date AS Closed, R.Description AS Reason
FROM dbo.OrderMaster O
JOIN dbo.RPT_BRANCH B ON B.BranchKey = O.branch_id
JOIN dbo.CustomerMaster C ON C.Customer_ID = O.Customer_ID
LEFT JOIN dbo.IO_OrderClose R ON R.Code = O.End_Actual_Reason
WHERE (@branch = '(ALL)' OR B.BranchKey = @branch)
  AND O.Taken_DateTime >= @from
  AND O.Taken_DateTime < DATEADD(day, 1, @to)
ORDER BY B.BranchName, O.Taken_DateTime, O.Order_ID
GO
