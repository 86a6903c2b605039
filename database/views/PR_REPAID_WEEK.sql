IF OBJECT_ID('dbo.PR_REPAID_WEEK', 'V') IS NOT NULL DROP VIEW dbo.PR_REPAID_WEEK
GO
-- Weeks of a former year whose pay a check has taken back, or moved to another state. Their income was taxed in that
-- year (Publication 15, "Repayment of prior year wages"), and what comes back of other taxes belongs to its corrected
-- returns.
CREATE VIEW dbo.PR_REPAID_WEEK AS
SELECT D.PRHistoryKey, D.WEEKENDING
FROM dbo.PRHistDed D
JOIN dbo.PRHist H ON H.PRHistoryKey = D.PRHistoryKey
WHERE D.DeductionKey IN ('FIT', 'FIT2020', D.MAGMEDIA01) AND D.Earnings < 0 AND D.EARNINGSTAXED = 0
  AND D.WEEKENDING < DATEFROMPARTS(YEAR(H.CheckDate), 1, 8) -- a week may be paid before it ends
GO
