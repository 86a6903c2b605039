IF OBJECT_ID('dbo.GL_SUBLEDGER_SETTLE', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_SUBLEDGER_SETTLE
GO
-- A payment or credit has its own branch, what it pays may stand elsewhere. Tells the ledger of those in the caller's
-- #settled (module, batch_id, payer_key, paid_key, post_date, Amount): what was paid is no longer owed where it stood, so
-- that each company, department and account clears. A negative amount takes back what was paid. The caller's empty
-- #ledger_event takes the lines: with one of its own here, a server may read either.
CREATE PROCEDURE dbo.GL_SUBLEDGER_SETTLE AS
SET NOCOUNT ON SET ARITHABORT ON
SELECT ROW_NUMBER() OVER (ORDER BY payer_key, paid_key) AS Number, module, batch_id, payer_key, paid_key, post_date,
  Amount,
  SUM(ABS(Amount)) OVER (PARTITION BY paid_key, SIGN(Amount) ORDER BY payer_key ROWS UNBOUNDED PRECEDING)
    - ABS(Amount) AS paid_before,
  SUM(ABS(Amount)) OVER (PARTITION BY payer_key, SIGN(Amount) ORDER BY paid_key ROWS UNBOUNDED PRECEDING)
    - ABS(Amount) AS payer_before
INTO #settling
FROM #settled
WHERE Amount <> 0
SELECT S.Number, S.module, S.batch_id, S.payer_key, S.post_date, D.document_key, P.*,
  CONCAT(P.tax_group, ' ', P.branch_id, ' ', P.Corporation, ' ', P.Department, ' ', P.Account) AS Place
INTO #side
FROM #settling S
CROSS APPLY (SELECT S.paid_key AS document_key, CASE WHEN S.Amount > 0 THEN S.paid_before ELSE 0 END AS Before
  UNION ALL
  SELECT S.payer_key, S.payer_before) D
CROSS APPLY dbo.OwedShares(S.module, D.document_key, S.payer_key, D.Before, S.Amount) P
-- Nothing is to be told where both stand in one place, nor of what the ledger doesn't know.
DELETE #side
WHERE Number IN (SELECT Number
  FROM #side
  GROUP BY Number
  HAVING COUNT(DISTINCT document_key) = 1 OR COUNT(*) = 2 AND MIN(Place) = MAX(Place))
INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting, Amount,
  debit_account, debit_subaccount, corporation, department, paid_key, is_final)
SELECT module, batch_id, payer_key, tax_group, branch_id, post_date,
  CASE module WHEN 'AR' THEN 'AR-RECEIVABLE' ELSE 'AP-PAYABLE' END, Amount, given_account, given_subaccount,
  Corporation, Department, document_key, is_final
FROM #side
EXEC dbo.GL_SUBLEDGER_ADD
GO
