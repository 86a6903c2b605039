IF OBJECT_ID('dbo.RP_AR002', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_AR002
GO
-- What customers owe on a day, by age. @branch: one of them, or (ALL) that the user may see.
CREATE PROCEDURE dbo.RP_AR002 @asof datetime, @branch varchar(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT P.ProfitCenterKey AS BranchKey, B.BranchName, C.Customer_Name, RTRIM(D.DocumentKey) AS DocumentKey,
    D.DocumentDate, D.DueDate, D.AmountBalance AS Balance,
    CASE WHEN D.DueDate >= @asof THEN D.AmountBalance END AS NotDue,
    CASE WHEN DATEDIFF(day, D.DueDate, @asof) BETWEEN 1 AND 30 THEN D.AmountBalance END AS To30,
    CASE WHEN DATEDIFF(day, D.DueDate, @asof) > 30 THEN D.AmountBalance END AS Over30
FROM dbo.AR_DOCUMENT D
JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = D.BillingProfileKey
JOIN dbo.RPT_BRANCH B ON B.BranchKey = P.ProfitCenterKey
JOIN dbo.CustomerMaster C ON C.Customer_ID = D.CustomerKey
WHERE D.AmountBalance <> 0 AND D.VoidDate IS NULL AND D.DocumentDate <= @asof AND (@branch = '(ALL)' OR P.ProfitCenterKey = @branch)
ORDER BY B.BranchName, P.ProfitCenterKey, C.Customer_Name, D.DocumentDate, D.DocumentKey
GO
