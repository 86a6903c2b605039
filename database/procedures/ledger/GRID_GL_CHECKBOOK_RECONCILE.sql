IF OBJECT_ID('dbo.GRID_GL_CHECKBOOK_RECONCILE', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_CHECKBOOK_RECONCILE
GO
-- Entries of some checkbooks that are not reconciled yet. A void entry comes a second time, the other way round: a deposit
-- may be on one statement and its return on the next (ReturnKey). Payroll comes check by check and deposit by deposit; of
-- a void check what has left the bank, and what comes back. The checkbooks arrive as a list of quoted keys. Who may not
-- see pay sees no names beside it.
CREATE PROCEDURE dbo.GRID_GL_CHECKBOOK_RECONCILE @sort nvarchar(100) = '2', @checkbooks nvarchar(max) = '' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT
  CASE WHEN E.Status = 'C' THEN 1 ELSE 0 END AS [Select],
  E.Date, RIGHT(SPACE(15) + dbo.ShortCheckNumber(E.CheckNumber), 15) AS Number,
  ISNULL(E.Payee, '') AS [Payee/Description],
  CASE WHEN E.Amount > 0 THEN E.Amount END AS [Deposit Amount],
  CASE WHEN E.Amount < 0 THEN -E.Amount END AS [Check Amount],
  E.Type, E.Detail AS [Transaction Detail], E.Voided, E.CheckbookKey AS Checkbook, E.Status AS ReconcileStatus,
  E.RegisterKey, E.PRPaidKey, E.ReturnKey
INTO #rows
FROM (SELECT V.Date, G.CheckNumber, G.PAYEE AS Payee, V.Amount, G.Type, '' AS Detail,
    CASE WHEN G.VoidDate IS NULL THEN '' ELSE 'Yes' END AS Voided,
    G.CheckbookKey, V.Status, G.RegisterKey, CONVERT(int, NULL) AS PRPaidKey, V.ReturnKey
  FROM dbo.GL_CHECKBOOK_REGISTER G
  CROSS APPLY (SELECT G.checkdate AS Date, G.Amount, G.ReconcileStatus AS Status, CONVERT(int, NULL) AS ReturnKey
    UNION ALL
    SELECT G.VoidDate, -G.Amount, ISNULL(G.VoidReconcileStatus, G.ReconcileStatus), G.RegisterKey
    WHERE G.VoidDate IS NOT NULL) V
  WHERE G.Type <> 'PR' AND (G.ReconcileStatus IN ('N', 'C') OR G.VoidReconcileStatus IN ('N', 'C'))
  UNION ALL
  SELECT V.Date, H.CheckNumber, N.Payee, V.Amount, 'PR',
    CASE P.CHECKMETHOD WHEN 'D' THEN 'Direct Deposit' WHEN 'PC' THEN 'Pay Card' ELSE '' END,
    CASE WHEN V.Amount > 0 THEN 'Yes' ELSE '' END,
    H.CheckbookKey, V.Status, P.CheckRegisterKey, P.PRPaidKey, NULL
  FROM dbo.PRHistPaid P
  JOIN dbo.PRHist H ON H.PRHistoryKey = P.PRHistoryKey
  CROSS APPLY dbo.PayeeSeen(H.PRHistoryKey, H.BranchKey, H.EMNAMELASTFIRST) N
  CROSS APPLY (SELECT H.CheckDate AS Date, -P.PayAmount AS Amount, P.ReconcileStatus AS Status
    WHERE H.VOIDDATETIME IS NULL OR P.VoidReconcileStatus IS NOT NULL
    UNION ALL
    SELECT H.VOIDDATETIME, P.PayAmount, P.VoidReconcileStatus) V
  WHERE P.PayAmount <> 0 -- no statement names the trial of an account
    AND (P.ReconcileStatus IN ('N', 'C') OR P.VoidReconcileStatus IN ('N', 'C'))) E
WHERE E.Status IN ('N', 'C') AND @checkbooks LIKE '%''' + RTRIM(E.CheckbookKey) + '''%'
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
