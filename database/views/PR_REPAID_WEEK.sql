IF OBJECT_ID('dbo.PR_REPAID_WEEK', 'V') IS NOT NULL DROP VIEW dbo.PR_REPAID_WEEK
GO
-- Weeks of a former year whose pay a check has taken back, or moved to another state. Their income was taxed in that
-- year (Publication 15, "Repayment of prior year wages"), and what comes back of other taxes belongs to its corrected
-- returns.
CREATE VIEW dbo.PR_REPAID_WEEK AS
SELECT PRHistoryKey, WEEKENDING
FROM dbo.PRHistDed
WHERE DeductionKey IN ('FIT', 'FIT2020', MAGMEDIA01) AND Earnings < 0 AND EARNINGSTAXED = 0
GO
