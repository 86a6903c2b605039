IF OBJECT_ID('dbo.RP_PR004', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_PR004
GO
-- Earnings by employee. @employee: one, or none for all.
CREATE PROCEDURE dbo.RP_PR004 @from datetime, @to datetime, @employee char(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT ISNULL(M.Last_Name + ISNULL(', ' + M.First_Name, ''), H.EMNAMELASTFIRST) AS Employee,
  RTRIM(H.EmployeeKey) AS EmployeeKey, H.CheckDate, E.WEEKENDING AS WeekEnding,
  P.Pay, E.CMNAME AS Customer, P.Hours AS Units, E.Rate, E.Amount
FROM dbo.PRHist H
JOIN dbo.PRHistEarn E ON E.PRHistoryKey = H.PRHistoryKey
CROSS APPLY dbo.PAY_LINE(E.EARNINGSKEY, E.Units) P
LEFT JOIN dbo.EmployeeMaster M ON M.Employee_ID = H.EmployeeKey -- under one name, also who has married meanwhile
WHERE H.CheckDate >= @from AND H.CheckDate < DATEADD(day, 1, @to) AND H.VOIDDATETIME IS NULL
  AND NOT EXISTS (SELECT * FROM dbo.PR_ADVANCE_CODE A WHERE A.Kind = 'E' AND A.Code = E.EARNINGSKEY)
  AND (ISNULL(@employee, '') = '' OR H.EmployeeKey = @employee)
  AND (H.BranchKey IS NULL OR H.BranchKey IN (SELECT BranchKey FROM dbo.RPT_BRANCH))
ORDER BY Employee, H.EmployeeKey, H.CheckDate, E.WEEKENDING, E.LineKey
GO
