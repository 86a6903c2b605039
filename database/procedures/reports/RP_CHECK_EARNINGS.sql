IF OBJECT_ID('dbo.RP_CHECK_EARNINGS', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_CHECK_EARNINGS
GO
-- Earnings on the checks that RP_CHECKS gives.
CREATE PROCEDURE dbo.RP_CHECK_EARNINGS @batch int, @taxgroup nvarchar(15), @mode int, @paytype int AS
SET NOCOUNT ON
SELECT E.PRHistoryKey, E.WEEKENDING AS WeekEnding, L.Pay, E.CMNAME AS Customer, L.Hours AS Units,
  E.Rate, E.Amount
FROM dbo.CHECKS_TO_PRINT(@batch, @taxgroup, @mode, @paytype) P
JOIN dbo.PRHistEarn E ON E.PRHistoryKey = P.PRHistoryKey
CROSS APPLY dbo.PAY_LINE(E.EARNINGSKEY, E.Units) L
ORDER BY E.PRHistoryKey, E.WEEKENDING, E.LineKey
GO
