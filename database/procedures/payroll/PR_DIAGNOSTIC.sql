IF OBJECT_ID('dbo.PR_DIAGNOSTIC', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_DIAGNOSTIC
GO
-- Notes in the log which checks of a batch or an employee do not add up. It raises nothing: a change of the history
-- must not fail by it.
CREATE PROCEDURE dbo.PR_DIAGNOSTIC @batch int = NULL, @employee char(8) = NULL AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
INSERT INTO dbo.BATCH_LOG (BatchKey, Source, Message)
SELECT H.BatchKey, 'PR_DIAGNOSTIC', 'Check ' + RTRIM(H.PRHistoryKey) + ': ' + P.Problem
FROM dbo.PRHist H
CROSS APPLY (SELECT 'the totals do not add up to the net pay.' AS Problem
  WHERE H.CheckAmount < 0
    OR H.CheckAmount <> H.GROSS - H.TAXFEDERAL - H.TAXSTATE - H.TAXLOCAL - H.TAXWC - H.DEDUCTIONS
    OR H.DEDUCTIONS <> H.DEDUCTIONSV + H.DEDUCTIONSI
    OR H.CheckAmount <> H.CashAmount + H.DirectDepositAmount + H.PaycardAmount
  UNION ALL
  SELECT 'the lines do not add up to the totals.'
  WHERE H.GROSS <> (SELECT ISNULL(SUM(Amount), 0) FROM dbo.PRHistEarn E WHERE E.PRHistoryKey = H.PRHistoryKey)
    OR H.GROSS - H.CheckAmount <> (SELECT ISNULL(SUM(Amount), 0)
      FROM dbo.PRHistDed D
      WHERE D.PRHistoryKey = H.PRHistoryKey AND Responsible = 'E')
  UNION ALL
  SELECT 'the payments or branch amounts do not add up to the net pay.'
  WHERE H.CheckAmount <> (SELECT ISNULL(SUM(PayAmount), 0) FROM dbo.PRHistPaid P WHERE P.PRHistoryKey = H.PRHistoryKey)
    OR H.CheckAmount <> (SELECT ISNULL(SUM(Amount), 0) FROM dbo.PRHistNet N WHERE N.PRHistoryKey = H.PRHistoryKey)
  UNION ALL
  SELECT 'it is missing from its checkbook.'
  WHERE H.CheckbookKey > ''
    AND H.VOIDDATETIME IS NULL
    AND NOT EXISTS (SELECT * FROM dbo.GL_CHECKBOOK_REGISTER R
      WHERE R.PRHistoryKey = H.PRHistoryKey AND R.IsVoid = 0 AND R.Amount = -H.CheckAmount)) P
WHERE H.BatchKey = @batch OR H.EmployeeKey = @employee
GO
