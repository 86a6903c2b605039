IF OBJECT_ID('dbo.RP_GL001', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_GL001
GO
-- Balances of all accounts on a day.
CREATE PROCEDURE dbo.RP_GL001 @asof datetime AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT C.Description AS Corporation, T.Account, A.Description AS Name,
  CASE WHEN SUM(T.dr_amount - T.cr_amount) > 0 THEN SUM(T.dr_amount - T.cr_amount) END AS Debit,
  CASE WHEN SUM(T.dr_amount - T.cr_amount) < 0 THEN SUM(T.cr_amount - T.dr_amount) END AS Credit
FROM dbo.GL_TRANSACTION T
LEFT JOIN dbo.GL_ACCOUNT A ON A.Account = T.Account
LEFT JOIN dbo.GL_CORPORATION C ON C.Corporation = T.Corporation
WHERE T.transaction_date < DATEADD(day, 1, @asof)
GROUP BY C.Description, T.Corporation, T.Account, A.Description
HAVING SUM(T.dr_amount - T.cr_amount) <> 0
ORDER BY C.Description, T.Corporation, T.Account
GO
