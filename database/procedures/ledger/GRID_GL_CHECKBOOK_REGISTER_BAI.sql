IF OBJECT_ID('dbo.GRID_GL_CHECKBOOK_REGISTER_BAI', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_CHECKBOOK_REGISTER_BAI
GO
-- Entries that came with bank statements: those of a checkbook and period, or (2) all that are not in the ledger.
CREATE PROCEDURE dbo.GRID_GL_CHECKBOOK_REGISTER_BAI @sort nvarchar(100) = '2', @checkbook nvarchar(20) = NULL,
  @from datetime = NULL, @to datetime = NULL, @mode int = 1 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 0 AS [Select],
  CASE V.IsVoid WHEN 1 THEN G.VoidDate ELSE G.checkdate END AS Date,
  G.Type, G.CheckbookKey AS Checkbook, G.CheckNumber AS Number, G.PAYEE AS [Payee/Description], G.Memo,
  CASE WHEN V.Amount > 0 THEN V.Amount END AS [Deposit Amount],
  CASE WHEN V.Amount < 0 THEN -V.Amount END AS [Check Amount],
  CONVERT(money, NULL) AS Balance,
  CASE V.IsVoid WHEN 1 THEN 'Yes' ELSE '' END AS Voided,
  CASE G.ReconcileStatus WHEN 'R' THEN 'R' ELSE '' END AS Reconciled,
  G.BatchKey AS [Batch ID], G.branch_id, G.TAX_GROUP AS TAXGROUP, G.RegisterKey, G.PRHistoryKey, P.IsPending,
  P.IsPosted,
  CASE WHEN E.IsFree = 1 AND G.Type IN ('M', 'PR') THEN 1 ELSE 0 END AS btnEditEnabled,
  CASE WHEN E.IsFree = 1 AND G.Type = 'M' AND G.ReconcileStatus <> 'R' THEN 1 ELSE 0 END AS btnDeleteEnabled,
  CASE WHEN G.VoidDate IS NULL THEN 1 ELSE 0 END AS btnVoidEnabled,
  'manual and payroll entries that are not void and not in the ledger' AS btnEditEnabledText,
  'manual entries that are not void, reconciled or in the ledger' AS btnDeleteEnabledText,
  'payroll entries that are not void, and other entries that are not void or reconciled' AS btnVoidEnabledText
INTO #rows
FROM dbo.GL_CHECKBOOK_REGISTER G
CROSS APPLY (SELECT 0 AS IsVoid, G.Amount UNION ALL SELECT 1, -G.Amount WHERE G.VoidDate IS NOT NULL) V
CROSS APPLY (SELECT
    CASE WHEN G.cm_journal_pending IS NOT NULL OR G.cm_void_journal_pending IS NOT NULL THEN 1 ELSE 0 END AS IsPending,
    CASE WHEN G.cm_journal_posted IS NOT NULL OR G.cm_void_journal_posted IS NOT NULL THEN 1 ELSE 0 END AS IsPosted) P
CROSS APPLY (SELECT CASE WHEN P.IsPending = 0 AND P.IsPosted = 0 AND G.VoidDate IS NULL THEN 1 ELSE 0 END AS IsFree) E
WHERE G.RegisterKey IN (SELECT gl_checkbook_register_registerkey FROM dbo.BAI_IMPORT_FILE_REGISTER)
  AND (@mode = 2 AND P.IsPending = 0 AND P.IsPosted = 0
    OR @mode <> 2
      AND G.CheckbookKey = @checkbook
      AND CASE V.IsVoid WHEN 1 THEN G.VoidDate ELSE G.checkdate END >= ISNULL(@from, '19000101')
      AND CASE V.IsVoid WHEN 1 THEN G.VoidDate ELSE G.checkdate END < DATEADD(day, 1, ISNULL(@to, '99981231')))
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
