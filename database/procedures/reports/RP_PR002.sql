IF OBJECT_ID('dbo.RP_PR002', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_PR002
GO
-- Entries of a checkbook for payroll, by their number.
CREATE PROCEDURE dbo.RP_PR002 @from datetime, @to datetime, @checkbook nvarchar(20) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT R.CheckbookKey, K.Description50 AS Checkbook, R.checkdate AS CheckDate,
  dbo.ShortCheckNumber(R.CheckNumber) AS CheckNumber, R.PAYEE AS Payee,
  CASE WHEN R.IsVoid = 0 THEN -R.Amount ELSE 0 END AS Amount,
  R.VoidDate,
  CASE R.ReconcileStatus WHEN 'R' THEN 'Reconciled' WHEN 'C' THEN 'Cleared' ELSE '' END AS Status
FROM dbo.GL_CHECKBOOK_REGISTER R
JOIN dbo.GL_CHECKBOOK K ON K.CheckbookKey = R.CheckbookKey
WHERE R.Type = 'PR'
  AND R.checkdate >= @from
  AND R.checkdate < DATEADD(day, 1, @to)
  AND (@checkbook = '(ALL)' OR R.CheckbookKey = @checkbook)
  AND (R.branch_id IS NULL OR R.branch_id IN (SELECT BranchKey FROM dbo.RPT_BRANCH))
ORDER BY R.CheckbookKey, R.CheckNumber, R.RegisterKey
GO
