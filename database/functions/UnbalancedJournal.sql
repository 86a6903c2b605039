IF OBJECT_ID('dbo.UnbalancedJournal', 'FN') IS NOT NULL DROP FUNCTION dbo.UnbalancedJournal
GO
-- The first entry of a ledger batch whose debits and credits differ in one of its companies: "Rent (12)". NULL when all
-- of them agree.
CREATE FUNCTION dbo.UnbalancedJournal (@batch int) RETURNS nvarchar(150) AS
BEGIN
  RETURN (SELECT TOP 1 ISNULL(MAX(J.Description) + ' ', '') + '(' + CONVERT(nvarchar(12), J.journal_id) + ')'
    FROM dbo.GL_PENDING_BATCH B
    JOIN dbo.GL_PENDING_JOURNAL J ON J.batch_id = B.batch_id
    JOIN dbo.GL_PENDING_TRANSACTION T ON T.journal_id = J.journal_id
    WHERE B.batch_id = @batch
    GROUP BY J.journal_id, ISNULL(T.Corporation, B.Corporation)
    HAVING SUM(ISNULL(T.dr_amount, 0)) <> SUM(ISNULL(T.cr_amount, 0))
    ORDER BY J.journal_id)
END
GO
