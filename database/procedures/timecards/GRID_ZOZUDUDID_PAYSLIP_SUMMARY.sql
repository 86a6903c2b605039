IF OBJECT_ID('dbo.GRID_ZOZUDUDID_PAYSLIP_SUMMARY', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_ZOZUDUDID_PAYSLIP_SUMMARY
GO
-- Payslips that wait for import, one for each assignment and week; of a branch or a customer, (ALL): of every customer.
-- Those of the branches that the user may see.
CREATE PROCEDURE dbo.GRID_ZOZUDUDID_PAYSLIP_SUMMARY @sort nvarchar(100) = '5', @branch nvarchar(8) = NULL,
  @customer char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 0 AS [Select], O.branch_id AS Branch, P.AssignmentKey AS [Assignment ID], A.Customer_ID AS [Customer ID],
  C.Customer_Name AS Customer, P.WeekEnding AS [Week Ending], P.TimecardKey AS [Timecard ID],
  RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee,
  ISNULL(O.Position_Title, J.Billing_Description) AS [Job Title], P.Hours AS Hours
INTO #rows
FROM (SELECT AssignmentKey, WeekEnding, MAX(TimecardKey) AS TimecardKey,
    SUM(CASE WHEN K.Code IS NULL THEN 0 ELSE Units END) AS Hours
  FROM dbo.ZozuDudidPayslip
  LEFT JOIN dbo.CodesOfHours K ON K.Code = PayBillCode
  WHERE IsImported = 0 AND Status = 'A'
  GROUP BY AssignmentKey, WeekEnding) P
JOIN dbo.OrderAssignment A ON A.Assignment_ID = P.AssignmentKey
JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = A.Customer_ID
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
WHERE (@branch IS NULL OR O.branch_id = @branch)
  AND (@customer IS NULL OR @customer = '(ALL)' OR A.Customer_ID = @customer)
  AND (ISNULL(O.branch_id, '') = ''
    OR O.branch_id IN (SELECT BranchKey FROM dbo.SecurityFilterUserBranches)
    OR EXISTS (SELECT * FROM dbo.JexSysConfig WHERE ConfigKey = 'Security\BranchFilter' AND ValueString = 'NONE'))
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
