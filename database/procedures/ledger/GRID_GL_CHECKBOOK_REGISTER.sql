IF OBJECT_ID('dbo.GRID_GL_CHECKBOOK_REGISTER', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_CHECKBOOK_REGISTER
GO
-- Entries of a checkbook in a period. A void entry comes a second time, on the day it was made void, the other way
-- round. Who may not see pay sees no names beside it.
CREATE PROCEDURE dbo.GRID_GL_CHECKBOOK_REGISTER @sort nvarchar(100) = '2', @checkbook nvarchar(20) = NULL,
  @from datetime = NULL, @to datetime = NULL, @number nvarchar(15) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT @from = ISNULL(@from, '19000101'), @to = DATEADD(day, 1, ISNULL(@to, '99981231'))
SELECT 0 AS [Select],
  CASE V.IsVoid WHEN 1 THEN G.VoidDate ELSE G.checkdate END AS Date,
  G.Type, RIGHT(SPACE(15) + dbo.ShortCheckNumber(G.CheckNumber), 15) AS Number,
  N.Payee AS [Payee/Description],
  G.Memo,
  CASE WHEN V.Amount > 0 THEN V.Amount END AS [Deposit Amount],
  CASE WHEN V.Amount < 0 THEN -V.Amount END AS [Check Amount],
  CONVERT(money, NULL) AS Balance,
  CASE V.IsVoid WHEN 1 THEN 'Yes' ELSE '' END AS Voided,
  CASE G.ReconcileStatus WHEN 'R' THEN 'R' ELSE '' END AS Reconciled,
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
  'payroll entries that are not void, and other entries that are not void or reconciled' AS btnVoidEnabledText
INTO #rows
FROM dbo.GL_CHECKBOOK_REGISTER G
CROSS APPLY dbo.PayeeSeen(G.PRHistoryKey, G.branch_id, G.PAYEE) N
CROSS APPLY (SELECT 0 AS IsVoid, G.Amount UNION ALL SELECT 1, -G.Amount WHERE G.VoidDate IS NOT NULL) V
CROSS APPLY (SELECT
    CASE WHEN G.cm_journal_pending IS NOT NULL OR G.cm_void_journal_pending IS NOT NULL THEN 1 ELSE 0 END AS IsPending,
    CASE WHEN G.cm_journal_posted IS NOT NULL OR G.cm_void_journal_posted IS NOT NULL THEN 1 ELSE 0 END AS IsPosted) P
CROSS APPLY (SELECT CASE WHEN P.IsPending = 0 AND P.IsPosted = 0 AND G.VoidDate IS NULL THEN 1 ELSE 0 END AS IsFree) E
WHERE G.RegisterKey IN (SELECT RegisterKey FROM dbo.GL_CHECKBOOK_REGISTER
    WHERE @number IS NULL AND CheckbookKey = @checkbook AND checkdate >= @from AND checkdate < @to
    UNION ALL
    SELECT RegisterKey
    FROM dbo.GL_CHECKBOOK_REGISTER
    WHERE @number IS NULL AND CheckbookKey = @checkbook AND VoidDate >= @from AND VoidDate < @to
    UNION ALL
    SELECT RegisterKey
    FROM dbo.GL_CHECKBOOK_REGISTER
    WHERE @number IS NOT NULL
      AND CheckbookKey = @checkbook
      AND RIGHT(REPLICATE('0', 15) + CheckNumber, 15) = RIGHT(REPLICATE('0', 15) + @number, 15))
  AND CASE V.IsVoid WHEN 1 THEN G.VoidDate ELSE G.checkdate END >= @from
  AND CASE V.IsVoid WHEN 1 THEN G.VoidDate ELSE G.checkdate END < @to
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
