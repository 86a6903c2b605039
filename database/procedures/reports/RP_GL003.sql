IF OBJECT_ID('dbo.RP_GL003', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_GL003
GO
-- Transactions of each company's accounts, after what was there before.
CREATE PROCEDURE dbo.RP_GL003 @from datetime, @to datetime AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT T.Corporation, T.Account, NULL AS Journal, CONVERT(datetime, NULL) AS Date,
  CONVERT(nvarchar(100), 'Beginning balance') AS Description, NULL AS Department,
  CASE WHEN SUM(T.dr_amount - T.cr_amount) > 0 THEN SUM(T.dr_amount - T.cr_amount) END AS Debit,
  CASE WHEN SUM(T.dr_amount - T.cr_amount) < 0 THEN SUM(T.cr_amount - T.dr_amount) END AS Credit
INTO #lines
FROM dbo.GL_TRANSACTION T
WHERE T.transaction_date < @from
GROUP BY T.Corporation, T.Account
HAVING SUM(T.dr_amount - T.cr_amount) <> 0
INSERT INTO #lines
SELECT T.Corporation, T.Account, T.journal_id, T.transaction_date, T.Description, T.Department,
  NULLIF(T.dr_amount, 0), NULLIF(T.cr_amount, 0)
FROM dbo.GL_TRANSACTION T
WHERE T.transaction_date >= @from AND T.transaction_date < DATEADD(day, 1, @to)
SELECT L.Account, A.Description AS Name, L.Date, L.Journal, L.Description, D.Description AS Department, L.Debit,
  L.Credit, C.Description AS Corporation
FROM #lines L
LEFT JOIN dbo.GL_ACCOUNT A ON A.Account = L.Account
LEFT JOIN dbo.GL_DEPARTMENT D ON D.Department = L.Department
LEFT JOIN dbo.GL_CORPORATION C ON C.Corporation = L.Corporation
ORDER BY C.Description, L.Corporation, L.Account, L.Date, L.Journal
GO
