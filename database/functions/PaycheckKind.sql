IF OBJECT_ID('dbo.PaycheckKind') IS NOT NULL DROP FUNCTION dbo.PaycheckKind
GO
-- What a paycheck is printed as, and which numbers it takes: a check (CHECKS) as soon as a part of it is paid on paper,
-- else a deposit slip (DIRECT) or a paycard slip (PAYCARD). The amounts are those of PRHist.
CREATE FUNCTION dbo.PaycheckKind (@cash money, @check money, @deposit money) RETURNS TABLE AS RETURN (
SELECT CASE WHEN @cash > 0 OR @check = 0 THEN 'CHECKS' WHEN @deposit > 0 THEN 'DIRECT' ELSE 'PAYCARD' END AS Kind
)
GO
