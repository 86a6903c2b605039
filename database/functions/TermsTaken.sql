IF OBJECT_ID('dbo.TermsTaken') IS NOT NULL DROP FUNCTION dbo.TermsTaken
GO
-- What a customer keeps of an invoice as the discount of its terms, and the account that bears it. It is the part of
-- AR_DOCUMENT.WriteOffAmount that nobody has given up.
CREATE FUNCTION dbo.TermsTaken (@document char(15)) RETURNS TABLE AS RETURN (
SELECT ISNULL(SUM(Amount), 0) AS Amount, MAX(Account) AS Account, MAX(Subaccount) AS Subaccount
FROM dbo.GL_SUBLEDGER
WHERE module = 'AR' AND source_key = @document AND posting_id = 'AR-TERMS'
)
GO
