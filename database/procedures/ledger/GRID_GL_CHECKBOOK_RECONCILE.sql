IF OBJECT_ID('dbo.GRID_GL_CHECKBOOK_RECONCILE', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_CHECKBOOK_RECONCILE
GO
-- Entries of some checkbooks that are not reconciled yet. A void entry comes a second time, the other way round.
-- Payroll comes check by check and deposit by deposit, without void checks. The checkbooks arrive as a list of quoted
-- keys.
CREATE PROCEDURE dbo.GRID_GL_CHECKBOOK_RECONCILE @sort nvarchar(100) = '2', @checkbooks nvarchar(max) = '' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT CASE WHEN G.ReconcileStatus = 'C' THEN 1 ELSE 0 END AS [Select], V.Date, RIGHT(SPACE(15) + SUBSTRING(RTRIM(G.CheckNumber), PATINDEX('%[^0]%', G.CheckNumber + 'x'), 15), 15) AS Number, ISNULL(G.PAYEE, '') AS [Payee/Description],
       CASE WHEN V.Amount > 0 THEN V.Amount END AS [Deposit Amount], CASE WHEN V.Amount < 0 THEN -V.Amount END AS [Check Amount], G.Type, CONVERT(nvarchar(30), '') AS [Transaction Detail],
       CASE WHEN G.VoidDate IS NULL THEN '' ELSE 'Yes' END AS Voided, G.CheckbookKey AS Checkbook, G.ReconcileStatus, G.RegisterKey, CONVERT(int, NULL) AS PRPaidKey
INTO #rows
FROM dbo.GL_CHECKBOOK_REGISTER G
CROSS APPLY (SELECT G.checkdate AS Date, G.Amount
             UNION ALL SELECT G.VoidDate, -G.Amount WHERE G.VoidDate IS NOT NULL) V
WHERE G.ReconcileStatus IN ('N', 'C') AND G.Type <> 'PR' AND @checkbooks LIKE '%''' + RTRIM(G.CheckbookKey) + '''%'
UNION ALL
SELECT CASE WHEN P.ReconcileStatus = 'C' THEN 1 ELSE 0 END, H.CheckDate, RIGHT(SPACE(15) + SUBSTRING(RTRIM(H.CheckNumber), PATINDEX('%[^0]%', H.CheckNumber + 'x'), 15), 15), H.EMNAMELASTFIRST, NULL, P.PayAmount, 'PR', CASE P.CHECKMETHOD WHEN 'D' THEN 'Direct Deposit' WHEN 'PC' THEN 'Pay Card' ELSE '' END,
       '', H.CheckbookKey, P.ReconcileStatus, P.CheckRegisterKey, P.PRPaidKey
FROM dbo.PRHistPaid P JOIN dbo.PRHist H ON H.PRHistoryKey = P.PRHistoryKey
WHERE P.ReconcileStatus IN ('N', 'C') AND H.VOIDDATETIME IS NULL AND @checkbooks LIKE '%''' + RTRIM(H.CheckbookKey) + '''%'
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
