IF OBJECT_ID('dbo.PR_PRINT_LEFT', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_PRINT_LEFT
GO
-- Checks that were printed by a workstation which then went away: they lie in its printer, and aren't booked. With a
-- batch this connection takes them over, to be confirmed and booked.
CREATE PROCEDURE dbo.PR_PRINT_LEFT @batch int = NULL, @group nvarchar(15) = NULL, @checkbook nvarchar(20) = NULL AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
SELECT W.PRHistoryKey, W.BatchKey, W.PRTaxGroupKey, W.CheckbookKey, W.CheckNumber, W.PRINTUSERKEY, W.PRINTDATETIME,
  CASE K.Kind WHEN 'CHECKS' THEN 1 WHEN 'DIRECT' THEN 2 ELSE 3 END AS PayType
INTO #left
FROM dbo.PR_WORK_BUILD_CHECK_PRINT W
JOIN dbo.PRHist H ON H.PRHistoryKey = W.PRHistoryKey AND H.VOIDDATETIME IS NULL AND ISNULL(H.CheckbookKey, '') = ''
CROSS APPLY dbo.PaycheckKind(H.CashAmount, H.CheckAmount, H.DirectDepositAmount) K
WHERE W.process_id <> @@SPID AND W.Operation = 0
  AND APPLOCK_TEST('public', 'Connection ' + CONVERT(nvarchar(10), W.process_id), 'Exclusive', 'Session') = 1
IF @batch IS NULL
  SELECT BatchKey, PRTaxGroupKey, CheckbookKey, PayType, MIN(TRY_CONVERT(int, CheckNumber)) AS FirstNumber,
    MAX(TRY_CONVERT(int, CheckNumber)) AS LastNumber, MAX(PRINTUSERKEY) AS Who, MAX(PRINTDATETIME) AS PrintedAt
  FROM #left
  GROUP BY BatchKey, PRTaxGroupKey, CheckbookKey, PayType
ELSE
  UPDATE W SET process_id = @@SPID
  FROM dbo.PR_WORK_BUILD_CHECK_PRINT W
  JOIN #left L ON L.PRHistoryKey = W.PRHistoryKey AND L.BatchKey = @batch AND L.PRTaxGroupKey = @group
    AND L.CheckbookKey = @checkbook
GO
