IF OBJECT_ID('dbo.PR_BUILD_PRETAX', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_PRETAX
GO
-- Shares what is taken before taxes over the timecard lines of the payroll run: all that is due, or what
-- PR_BUILD_PRETAX_AGAIN has left of it. The taxes are calculated from that. What is given back raises them.
CREATE PROCEDURE dbo.PR_BUILD_PRETAX AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
SELECT W.DueKey, W.EmployeeKey, W.PRTaxGroupKey, W.DeductionKey, ISNULL(W.PretaxAmount, W.AmountRequired) AS Amount
INTO #pretax
FROM dbo.PR_WORK_BUILD_DUE W
JOIN dbo.PR_DEDUCTION D ON D.DeductionKey = W.DeductionKey
WHERE W.AmountRequired <> 0
  AND 1 IN (D.IsPretaxFIT, D.IsPretaxOASDI, D.IsPretaxMED, D.IsPretaxFUTA, D.IsPretaxSIT, D.IsPretaxSUI, D.IsPretaxSDI,
    D.IsPretaxSOP1, D.IsPretaxSOP2, D.IsPretaxSOP3, D.IsPretaxCITY, D.IsPretaxCOUNTY, D.IsPretaxSCHOOL, D.IsPretaxLO)
  AND NOT EXISTS (SELECT * FROM dbo.PR_WORK_BUILD_CHECK C
    WHERE C.EmployeeKey = W.EmployeeKey AND C.PRTaxGroupKey = W.PRTaxGroupKey)
IF NOT EXISTS (SELECT * FROM #pretax) RETURN

-- A line bears by what is left of its week, and there of its state, when corrections are taken off: what isn't there
-- can't be sheltered. Who has nothing but corrections is given back by them.
SELECT S.*, SUM(S.Amount) OVER (PARTITION BY S.EmployeeKey, S.PRTaxGroupKey) AS Earnings,
  SUM(S.Amount) OVER (PARTITION BY S.EmployeeKey, S.PRTaxGroupKey, S.Frequency, S.WeekEnding) AS Week
INTO #state
FROM (SELECT L.PRTaxGroupKey, L.EmployeeKey, L.Frequency, L.WeekEnding, L.StateWith, ISNULL(L.LocalCode, '') AS Local,
    SUM(L.Amount) AS Amount, SUM(CASE WHEN L.Amount > 0 THEN L.Amount ELSE 0 END) AS Positive
  FROM dbo.PR_RUN_LINE L
  JOIN dbo.CodePayBill C ON C.Code = L.PayBillCode AND C.IsSubjectDEDUCTION = 1
  WHERE EXISTS (SELECT * FROM #pretax P WHERE P.EmployeeKey = L.EmployeeKey AND P.PRTaxGroupKey = L.PRTaxGroupKey)
  GROUP BY L.PRTaxGroupKey, L.EmployeeKey, L.Frequency, L.WeekEnding, L.StateWith, ISNULL(L.LocalCode, '')) S
CREATE INDEX IX_state ON #state (EmployeeKey, PRTaxGroupKey)
DELETE S FROM #state S
WHERE S.Amount = 0 OR SIGN(S.Amount) <> SIGN(S.Week) OR S.Week < 0 AND EXISTS (SELECT * FROM #state O
  WHERE O.EmployeeKey = S.EmployeeKey AND O.PRTaxGroupKey = S.PRTaxGroupKey AND O.Week > 0)
SELECT L.PRTaxGroupKey, L.EmployeeKey, L.TimecardDetailKey, S.Earnings,
  L.Amount * S.Bears / CASE WHEN S.Amount > 0 THEN S.Positive ELSE S.Amount - S.Positive END AS Amount
INTO #line
FROM (SELECT *,
    Amount * Week / SUM(Amount) OVER (PARTITION BY EmployeeKey, PRTaxGroupKey, Frequency, WeekEnding) AS Bears
  FROM #state) S
JOIN dbo.PR_RUN_LINE L
  ON L.EmployeeKey = S.EmployeeKey
    AND L.PRTaxGroupKey = S.PRTaxGroupKey
    AND L.Frequency = S.Frequency
    AND L.WeekEnding = S.WeekEnding
    AND L.StateWith = S.StateWith
    AND ISNULL(L.LocalCode, '') = S.Local
    AND SIGN(L.Amount) = SIGN(S.Amount)
JOIN dbo.CodePayBill C ON C.Code = L.PayBillCode AND C.IsSubjectDEDUCTION = 1
CREATE INDEX IX_line ON #line (EmployeeKey, PRTaxGroupKey)

-- Nobody can give more than there is.
UPDATE W
SET PretaxAmount =
  CASE
    WHEN P.Amount < 0 OR P.UpTo <= ISNULL(E.Earnings, 0) THEN P.Amount
    WHEN P.UpTo - P.Amount >= ISNULL(E.Earnings, 0) THEN 0
    ELSE E.Earnings - P.UpTo + P.Amount
  END
FROM dbo.PR_WORK_BUILD_DUE W
JOIN (SELECT *,
    SUM(CASE WHEN Amount > 0 THEN Amount ELSE 0 END) OVER (PARTITION BY EmployeeKey, PRTaxGroupKey ORDER BY DueKey
      ROWS UNBOUNDED PRECEDING) AS UpTo
  FROM #pretax) P ON P.DueKey = W.DueKey
LEFT JOIN (SELECT DISTINCT EmployeeKey, PRTaxGroupKey, Earnings FROM #line) E
  ON E.EmployeeKey = W.EmployeeKey AND E.PRTaxGroupKey = W.PRTaxGroupKey

-- Each line bears its share by pay, the last one the rest.
SELECT L.PRTaxGroupKey, L.EmployeeKey, P.DeductionKey, L.TimecardDetailKey, P.Amount,
  ROUND(P.Amount * L.Amount / SUM(L.Amount) OVER (PARTITION BY L.EmployeeKey, L.PRTaxGroupKey, P.DeductionKey),
    2) AS Share,
  ROW_NUMBER() OVER (PARTITION BY L.EmployeeKey, L.PRTaxGroupKey, P.DeductionKey
    ORDER BY L.TimecardDetailKey DESC) AS FromEnd
INTO #share
FROM (SELECT W.EmployeeKey, W.PRTaxGroupKey, W.DeductionKey, SUM(W.PretaxAmount) AS Amount
  FROM dbo.PR_WORK_BUILD_DUE W
  JOIN #pretax P ON P.DueKey = W.DueKey
  WHERE W.PretaxAmount <> 0
  GROUP BY W.EmployeeKey, W.PRTaxGroupKey, W.DeductionKey) P
JOIN #line L ON L.EmployeeKey = P.EmployeeKey AND L.PRTaxGroupKey = P.PRTaxGroupKey
INSERT INTO dbo.PR_WORK_BUILD_DEDUCTION (PRTaxGroupKey, EmployeeKey, DeductionKey, TimecardDetailKey, Amount)
SELECT PRTaxGroupKey, EmployeeKey, DeductionKey, TimecardDetailKey,
  Share + CASE FromEnd WHEN 1 THEN Amount - SUM(Share) OVER (PARTITION BY EmployeeKey, PRTaxGroupKey, DeductionKey)
    ELSE 0 END
FROM #share
GO
