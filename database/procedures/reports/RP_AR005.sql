IF OBJECT_ID('dbo.RP_AR005', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_AR005
GO
-- What is left of the sales to each customer after wages and the employer's taxes on them.
CREATE PROCEDURE dbo.RP_AR005 @from datetime, @to datetime, @branch nvarchar(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT D.TimecardDetailKey, D.BranchKey, I.CustomerKey, D.Units, D.SLSAmount - D.DiscountAmount AS Sales
INTO #sales
FROM dbo.AR_INVOICE I JOIN dbo.AR_INVOICE_DETAIL D ON D.DocumentKey = I.DocumentKey AND D.VoidDate IS NULL
WHERE I.DocumentDate >= @from AND I.DocumentDate < DATEADD(day, 1, @to)
SELECT S.TimecardDetailKey, SUM(E.Amount) AS Wages, SUM(ISNULL(E.Amount * M.Amount / NULLIF(H.GROSS, 0), 0)) AS Burden
INTO #costs
FROM (SELECT DISTINCT TimecardDetailKey FROM #sales WHERE TimecardDetailKey > 0) S
JOIN dbo.PRHistEarn E ON E.TCDetailKey = S.TimecardDetailKey
JOIN dbo.PRHist H ON H.PRHistoryKey = E.PRHistoryKey AND H.VOIDDATETIME IS NULL
LEFT JOIN (SELECT PRHistoryKey, SUM(Amount) AS Amount FROM dbo.PRHistDed WHERE Responsible = 'M'
  GROUP BY PRHistoryKey) M ON M.PRHistoryKey = H.PRHistoryKey
GROUP BY S.TimecardDetailKey
SELECT B.BranchName, C.Customer_Name AS Customer, SUM(S.Units) AS Hours, SUM(S.Sales) AS Sales, SUM(K.Wages) AS Wages,
  CONVERT(money, SUM(K.Burden)) AS Burden,
    CONVERT(money, SUM(S.Sales) - ISNULL(SUM(K.Wages), 0) - ISNULL(SUM(K.Burden), 0)) AS Profit
FROM #sales S
JOIN dbo.RPT_BRANCH B ON B.BranchKey = S.BranchKey
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = S.CustomerKey
LEFT JOIN #costs K ON K.TimecardDetailKey = S.TimecardDetailKey
WHERE (@branch = '(ALL)' OR B.BranchKey = @branch)
GROUP BY B.BranchName, C.Customer_Name, S.CustomerKey
ORDER BY B.BranchName, Profit DESC, C.Customer_Name
GO
