IF OBJECT_ID('dbo.RP_PR005', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_PR005
GO
-- Wages and premiums by workers' compensation code.
CREATE PROCEDURE dbo.RP_PR005 @from datetime, @to datetime, @state nvarchar(10) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT E.STATEUC AS State, E.WCCode, W.Description50 AS Description, COUNT(DISTINCT H.EmployeeKey) AS Employees,
  SUM(E.Units) AS Hours, SUM(E.Amount) AS Wages
INTO #codes
FROM dbo.PRHist H
JOIN dbo.PRHistEarn E ON E.PRHistoryKey = H.PRHistoryKey
LEFT JOIN dbo.WCCode W ON W.WCCode = E.WCCode
WHERE H.CheckDate >= @from AND H.CheckDate < DATEADD(day, 1, @to) AND H.VOIDDATETIME IS NULL
  AND (@state = '(ALL)' OR E.STATEUC = @state)
  AND (H.BranchKey IS NULL OR H.BranchKey IN (SELECT BranchKey FROM dbo.RPT_BRANCH))
GROUP BY E.STATEUC, E.WCCode, W.Description50
SELECT P.STATEUC AS State, D.MAGMEDIA01 AS WCCode, SUM(D.Amount) AS Premium
INTO #premiums
FROM dbo.PRHist H
JOIN dbo.PRHistDed D ON D.PRHistoryKey = H.PRHistoryKey AND D.DeductionKey = 'WC'
JOIN (SELECT DISTINCT PRHistoryKey, WCCode, STATEUC FROM dbo.PRHistEarn) P ON P.PRHistoryKey = D.PRHistoryKey
  AND P.WCCode = D.MAGMEDIA01
WHERE H.CheckDate >= @from AND H.CheckDate < DATEADD(day, 1, @to) AND H.VOIDDATETIME IS NULL
  AND (H.BranchKey IS NULL OR H.BranchKey IN (SELECT BranchKey FROM dbo.RPT_BRANCH))
GROUP BY P.STATEUC, D.MAGMEDIA01
SELECT C.State, ISNULL(S.Description, C.State) AS StateName, C.WCCode, C.Description, C.Employees, C.Hours, C.Wages,
  P.Premium
FROM #codes C
LEFT JOIN #premiums P ON P.State = C.State AND P.WCCode = C.WCCode
LEFT JOIN dbo.CodeGeoState S ON S.StateCode = C.State
ORDER BY C.State, C.WCCode
GO
