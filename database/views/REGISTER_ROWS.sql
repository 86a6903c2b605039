IF OBJECT_ID('dbo.REGISTER_ROWS', 'V') IS NOT NULL DROP VIEW dbo.REGISTER_ROWS
GO
-- Entries of all checkbooks as the register's grids show them. A void entry comes a second time, on the day it was made
-- void, the other way round. Who may not see pay sees no names beside it.
CREATE VIEW dbo.REGISTER_ROWS AS
SELECT 0 AS [Select],
  CASE V.IsVoid WHEN 1 THEN G.VoidDate ELSE G.checkdate END AS Date,
  G.Type, G.CheckbookKey AS Checkbook, RIGHT(SPACE(15) + dbo.ShortCheckNumber(G.CheckNumber), 15) AS Number,
  N.Payee AS [Payee/Description], G.Memo,
  CASE WHEN V.Amount > 0 THEN V.Amount END AS [Deposit Amount],
  CASE WHEN V.Amount < 0 THEN -V.Amount END AS [Check Amount],
  CONVERT(money, NULL) AS Balance,
  CASE V.IsVoid WHEN 1 THEN 'Yes' ELSE '' END AS Voided,
  CASE V.Status WHEN 'R' THEN 'R' ELSE '' END AS Reconciled,
  G.BatchKey AS [Batch ID], G.branch_id, G.TAX_GROUP AS TAXGROUP, G.RegisterKey, G.PRHistoryKey, P.IsPending,
  P.IsPosted,
  CASE
    WHEN E.IsFree = 1 AND (G.Type = 'M' OR G.Type = 'PR' AND IS_MEMBER('KORVEL_NOPAY') = 0) THEN 1
    ELSE 0
  END AS btnEditEnabled,
  CASE WHEN E.IsFree = 1 AND G.Type = 'M' AND G.ReconcileStatus <> 'R' THEN 1 ELSE 0 END AS btnDeleteEnabled,
  CASE WHEN G.VoidDate IS NULL THEN 1 ELSE 0 END AS btnVoidEnabled,
  'manual and payroll entries that are not void and not in the ledger' AS btnEditEnabledText,
  'manual entries that are not void, reconciled or in the ledger' AS btnDeleteEnabledText,
  'entries that are not void' AS btnVoidEnabledText
FROM dbo.GL_CHECKBOOK_REGISTER G
CROSS APPLY dbo.PayeeSeen(G.PRHistoryKey, G.branch_id, G.PAYEE) N
CROSS APPLY (SELECT 0 AS IsVoid, G.Amount, G.ReconcileStatus AS Status
  UNION ALL
  SELECT 1, -G.Amount,
    ISNULL(G.VoidReconcileStatus,
      CASE
        WHEN EXISTS (SELECT * FROM dbo.PRHistPaid
          WHERE CheckRegisterKey = G.RegisterKey AND PayAmount <> 0 AND VoidReconcileStatus IN ('N', 'C')) THEN 'N'
        ELSE G.ReconcileStatus
      END)
  WHERE G.VoidDate IS NOT NULL) V
CROSS APPLY (SELECT
    CASE WHEN G.cm_journal_pending IS NOT NULL OR G.cm_void_journal_pending IS NOT NULL THEN 1 ELSE 0 END AS IsPending,
    CASE WHEN G.cm_journal_posted IS NOT NULL OR G.cm_void_journal_posted IS NOT NULL THEN 1 ELSE 0 END AS IsPosted) P
CROSS APPLY (SELECT CASE WHEN P.IsPending = 0 AND P.IsPosted = 0 AND G.VoidDate IS NULL THEN 1 ELSE 0 END AS IsFree) E
GO
