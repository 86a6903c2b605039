IF OBJECT_ID('dbo.LeftAtYearEnd') IS NOT NULL DROP FUNCTION dbo.LeftAtYearEnd
GO
-- What the ledger has on a company's accounts of income and expense at the end of a day: credits less debits. Once the
-- year is closed there is none.
CREATE FUNCTION dbo.LeftAtYearEnd (@corporation int, @day datetime) RETURNS TABLE AS RETURN (
SELECT T.Department, T.Account, T.Subaccount, SUM(T.cr_amount - T.dr_amount) AS Amount
FROM dbo.GL_TRANSACTION T
JOIN dbo.GL_ACCOUNT A ON A.Account = T.Account
JOIN dbo.GL_ACCOUNT_CATEGORY C ON C.Code = A.Category AND C.gl_closing_type = 'Y'
WHERE T.Corporation = @corporation AND T.transaction_date < DATEADD(day, 1, @day)
GROUP BY T.Department, T.Account, T.Subaccount
HAVING SUM(T.dr_amount) <> SUM(T.cr_amount)
)
GO
