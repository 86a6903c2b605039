IF OBJECT_ID('dbo.RP_AR002', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_AR002
GO
-- What customers owe each company on a day, by the days since it was due; cash that waits isn't late. @branch: one of
-- them, or (ALL) that the user may see.
CREATE PROCEDURE dbo.RP_AR002 @asof datetime, @branch nvarchar(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
-- Most documents of ten years are paid: nothing more is asked of them.
SELECT DocumentKey, Balance
INTO #open
FROM dbo.ReceivablesOn(@asof)
WHERE Balance <> 0
SELECT B.BranchKey, B.BranchName, C.Customer_Name, RTRIM(D.DocumentKey) AS DocumentKey, D.DocumentDate, D.DueDate,
  X.Balance,
  CASE WHEN L.Late = 0 THEN X.Balance END AS NotDue,
  CASE WHEN L.Late BETWEEN 1 AND 30 THEN X.Balance END AS To30,
  CASE WHEN L.Late BETWEEN 31 AND 60 THEN X.Balance END AS To60,
  CASE WHEN L.Late > 60 THEN X.Balance END AS Over60,
  O.Description AS Corporation, RTRIM(C.Customer_ID) AS CustomerKey
FROM #open X
JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = X.DocumentKey
JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = D.BillingProfileKey
JOIN dbo.RPT_BRANCH B ON B.BranchKey = P.ProfitCenterKey
JOIN dbo.CustomerMaster C ON C.Customer_ID = P.CustomerKey
LEFT JOIN dbo.PR_TAX_GROUP G ON G.PRTaxGroupKey = D.tax_group
LEFT JOIN dbo.GL_CORPORATION O ON O.Corporation = G.corporation
CROSS APPLY (SELECT
    CASE
      WHEN LEFT(D.DocumentKey, 3) NOT IN ('CRM', 'PMT') AND D.DueDate < @asof THEN DATEDIFF(day, D.DueDate, @asof)
      ELSE 0
    END AS Late) L
WHERE @branch = '(ALL)' OR B.BranchKey = @branch
ORDER BY O.Description, B.BranchName, B.BranchKey, C.Customer_Name, C.Customer_ID, D.DocumentDate, D.DocumentKey
GO
