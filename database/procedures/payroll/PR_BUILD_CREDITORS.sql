IF OBJECT_ID('dbo.PR_BUILD_CREDITORS', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_CREDITORS
GO
-- Finds what ordinary creditors may get at most of each pay period that the caller's checks pay (#period, the states of
-- #pay), and puts it into its #creditors: the least of what the federal rule and those of the states say where people
-- work. Earlier checks of the period count. Net: what taxes leave of its wages now. Kept: what the earlier checks have
-- left of them, which counts for the minimum that must remain. Of those that paid nothing else: the net wages of which
-- levies and student loans were due (Before), what these asked (Levied), and what all orders have left of a quarter
-- (Quarter). Called by PR_BUILD_CLAIMS.
CREATE PROCEDURE dbo.PR_BUILD_CREDITORS @CheckDate datetime AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
SELECT State, GrossPercent / 100 AS Gross, DisposablePercent / 100 AS Disposable, AbovePercent / 100 AS Above,
  ProtectedHours * HourlyMinimum AS Protected
INTO #law
FROM (SELECT *, ROW_NUMBER() OVER (PARTITION BY State ORDER BY DateFrom DESC) AS Place
  FROM dbo.PR_TAX_FIGURE_CREDITORS
  WHERE DateFrom <= @CheckDate) V
WHERE Place = 1
SELECT P.EmployeeKey, P.PRTaxGroupKey, P.FirstDay, P.LastDay, 52.0 / F.PeriodsPerYear AS Weeks, P.Wages,
  P.Wages - P.Taxes AS Net, D.Minimum
INTO #debtor
FROM #period P
JOIN dbo.PR_TIMECARD_FREQUENCY F ON F.Code = P.Frequency
JOIN (SELECT EmployeeKey, PRTaxGroupKey, ISNULL(MAX(LeaveMinimum), 0) AS Minimum
  FROM dbo.PR_WORK_BUILD_DUE
  WHERE Creditor = 'C' OR LeaveMinimum > 0
  GROUP BY EmployeeKey, PRTaxGroupKey) D ON D.EmployeeKey = P.EmployeeKey AND D.PRTaxGroupKey = P.PRTaxGroupKey

-- What earlier checks have paid of the period, and of others besides (Ending), each with its own taxes and
-- the support that is due for it.
SELECT D.EmployeeKey, D.PRTaxGroupKey, D.LastDay, H.PRHistoryKey, H.ORIGINALPRHISTORYKEY, H.CheckDate, H.VOIDDATETIME,
  P.Ending, SUM(L.Wages) AS Wages, SUM(L.Net) AS Net, SUM(L.Support) AS Support
INTO #paid
FROM #debtor D
JOIN dbo.PRHist H
  ON H.EmployeeKey = D.EmployeeKey
    AND H.PRTaxGroupKey = D.PRTaxGroupKey
    AND H.CheckDate > DATEADD(day, -62, @CheckDate)
    AND H.GROSS > 0
    AND H.ADE > 0
CROSS APPLY (SELECT E.WEEKENDING, E.Amount AS Wages, E.Amount AS Net, 0 AS Support
  FROM dbo.PRHistEarn E
  JOIN dbo.CodePayBill K ON K.Code = E.EARNINGSKEY AND K.IsSubjectADE = 1
  WHERE E.PRHistoryKey = H.PRHistoryKey
  UNION ALL
  SELECT T.WEEKENDING, 0, -T.Amount, 0
  FROM dbo.PRHistDed T
  JOIN dbo.PR_DEDUCTION K ON K.DeductionKey = T.DeductionKey AND K.Classification <> 'O'
  WHERE T.PRHistoryKey = H.PRHistoryKey AND T.Responsible = 'E'
  UNION ALL
  SELECT T.WEEKENDING, 0, 0, T.Amount
  FROM dbo.PRHistDed T
  JOIN dbo.PR_DEDUCTION K ON K.DeductionKey = T.DeductionKey AND K.Step01 = 'AMOUNT' AND K.IsVoluntary = 0
  JOIN dbo.PR_DEDUCTION_EMPLOYEE S
    ON S.EmployeeKey = H.EmployeeKey
      AND S.PRTaxGroupKey = H.PRTaxGroupKey
      AND S.DeductionKey = T.DeductionKey
      AND S.Frequency = 'W'
  LEFT JOIN dbo.VendorAffiliated V ON V.Vendor_ID = T.APVENDORKEY
  WHERE T.PRHistoryKey = H.PRHistoryKey AND T.ISARREARS = 0 AND (K.Creditor = 'S' OR V.ACH_ChildSupportOnly = 1)) L
CROSS APPLY (SELECT
    CASE
      WHEN L.WEEKENDING >= D.FirstDay AND L.WEEKENDING < DATEADD(day, 1, D.LastDay) THEN D.LastDay
      ELSE L.WEEKENDING
    END AS Ending) P
GROUP BY D.EmployeeKey, D.PRTaxGroupKey, D.LastDay, H.PRHistoryKey, H.ORIGINALPRHISTORYKEY, H.CheckDate, H.VOIDDATETIME,
  P.Ending
HAVING SUM(L.Wages) <> 0
CREATE INDEX IX_paid ON #paid (EmployeeKey, PRTaxGroupKey, LastDay, Ending)

-- Each of these checks added to what had been paid of a period before (Sign -1) and made it more (1). Checks that were
-- void only later counted then.
SELECT P.EmployeeKey, P.PRTaxGroupKey, P.LastDay, P.PRHistoryKey, P.Ending, S.Sign, SUM(B.Wages) AS Wages,
  SUM(B.Net) AS Net, SUM(B.Support) AS Support
INTO #step
FROM #paid P
CROSS JOIN (SELECT 1 AS Sign UNION ALL SELECT -1) S
JOIN #paid B
  ON B.EmployeeKey = P.EmployeeKey
    AND B.PRTaxGroupKey = P.PRTaxGroupKey
    AND B.LastDay = P.LastDay
    AND B.Ending = P.Ending
    AND (B.PRHistoryKey = P.PRHistoryKey AND S.Sign = 1
      OR B.PRHistoryKey < P.PRHistoryKey
        AND B.ORIGINALPRHISTORYKEY <> P.ORIGINALPRHISTORYKEY
        AND ISNULL(B.VOIDDATETIME, '99991231') > P.CheckDate)
WHERE P.VOIDDATETIME IS NULL
GROUP BY P.EmployeeKey, P.PRTaxGroupKey, P.LastDay, P.PRHistoryKey, P.Ending, S.Sign

-- What the law allows of the whole period (check 0), and had allowed beside support at each step. Beyond: what a levy's
-- minimum left.
SELECT X.EmployeeKey, X.PRTaxGroupKey, X.LastDay, X.PRHistoryKey, X.Ending, X.Sign, MIN(M.Most - X.Support) AS Most,
  MIN(X.ADE - X.Minimum) AS Beyond
INTO #most
FROM (SELECT D.EmployeeKey, D.PRTaxGroupKey, D.LastDay, 0 AS PRHistoryKey, D.LastDay AS Ending, 1 AS Sign, D.Weeks,
    D.Minimum, D.Wages + ISNULL(E.Wages, 0) AS Gross, D.Net + ISNULL(E.Net, 0) AS ADE, 0 AS Support
  FROM #debtor D
  LEFT JOIN (SELECT EmployeeKey, PRTaxGroupKey, LastDay, SUM(Wages) AS Wages, SUM(Net) AS Net
    FROM #paid
    WHERE Ending = LastDay AND VOIDDATETIME IS NULL
    GROUP BY EmployeeKey, PRTaxGroupKey, LastDay) E
    ON E.EmployeeKey = D.EmployeeKey AND E.PRTaxGroupKey = D.PRTaxGroupKey AND E.LastDay = D.LastDay
  UNION ALL
  SELECT S.EmployeeKey, S.PRTaxGroupKey, S.LastDay, S.PRHistoryKey, S.Ending, S.Sign,
    CASE S.Ending WHEN S.LastDay THEN D.Weeks ELSE 1 END, D.Minimum, S.Wages, S.Net, S.Support
  FROM #step S
  JOIN #debtor D ON D.EmployeeKey = S.EmployeeKey AND D.PRTaxGroupKey = S.PRTaxGroupKey AND D.LastDay = S.LastDay) X
JOIN (SELECT DISTINCT EmployeeKey, PRTaxGroupKey, StateUC FROM #pay) S
  ON S.EmployeeKey = X.EmployeeKey AND S.PRTaxGroupKey = X.PRTaxGroupKey
JOIN #law L ON L.State IN ('US', S.StateUC)
CROSS APPLY (SELECT X.Gross * L.Gross AS Most
  UNION ALL SELECT X.ADE * L.Disposable
  UNION ALL SELECT (X.ADE - L.Protected * X.Weeks) * L.Above) M
GROUP BY X.EmployeeKey, X.PRTaxGroupKey, X.LastDay, X.PRHistoryKey, X.Ending, X.Sign
CREATE INDEX IX_most ON #most (PRHistoryKey, LastDay, Ending)

-- Of a check that paid several periods, creditors took of each what it added to their limit, levies and insurance what
-- it added beyond the minimum, support its own, and all others by net wages.
SELECT P.LastDay, P.PRHistoryKey, SUM(P.Net * I.IsHere) AS Net,
  SUM(P.Support * I.IsHere) AS Support, SUM(P.Support) AS AllSupport,
  SUM(P.Net * I.IsHere) * 1.0 / NULLIF(SUM(P.Net), 0) AS Part,
  SUM(G.Most * I.IsHere) / NULLIF(SUM(G.Most), 0) AS MostPart,
  SUM(G.Beyond * I.IsHere) / NULLIF(SUM(G.Beyond), 0) AS BeyondPart
INTO #divided
FROM #paid P
CROSS APPLY (SELECT CASE P.Ending WHEN P.LastDay THEN 1 ELSE 0 END AS IsHere) I
CROSS APPLY (SELECT SUM(CASE WHEN M.Most > 0 THEN M.Most * M.Sign ELSE 0 END) AS Most,
    SUM(CASE WHEN M.Beyond > 0 THEN M.Beyond * M.Sign ELSE 0 END) AS Beyond
  FROM #most M
  WHERE M.PRHistoryKey = P.PRHistoryKey AND M.LastDay = P.LastDay AND M.Ending = P.Ending) A
CROSS APPLY (SELECT CASE WHEN A.Most > 0 THEN A.Most ELSE 0 END AS Most,
    CASE WHEN A.Beyond > 0 THEN A.Beyond * 1.0 ELSE 0 END AS Beyond) G
WHERE P.VOIDDATETIME IS NULL
GROUP BY P.LastDay, P.PRHistoryKey
HAVING SUM(I.IsHere) > 0

-- What earlier checks have taken of the period, and what they left of it.
SELECT H.EmployeeKey, H.PRTaxGroupKey, S.LastDay,
  SUM(O.Amount + S.Support + (H.DEDUCTIONSI - C.Amount - C.Levied - S.AllSupport) * S.Part) AS Taken,
  SUM(S.Net - O.Amount - S.Support - (H.DEDUCTIONSI - C.Amount - C.Levied - S.AllSupport) * S.Part
    - H.DEDUCTIONSV * ISNULL(S.BeyondPart, S.Part)) AS Kept,
  SUM(CASE WHEN S.Part = 1 AND C.Asked IS NOT NULL THEN S.Net ELSE 0 END) AS Net,
  SUM(CASE S.Part WHEN 1 THEN ISNULL(C.Asked, 0) ELSE 0 END) AS Levied,
  SUM(CASE S.Part WHEN 1 THEN S.Net * 0.25 - H.DEDUCTIONSI ELSE 0 END) AS Quarter
INTO #taken
FROM #divided S
JOIN dbo.PRHist H ON H.PRHistoryKey = S.PRHistoryKey
CROSS APPLY (SELECT ISNULL(SUM(CASE ISNULL(K.Creditor, 'C') WHEN 'C' THEN L.Amount ELSE 0 END), 0) AS Amount,
    ISNULL(SUM(CASE K.Creditor WHEN 'T' THEN L.Amount ELSE 0 END), 0) AS Levied,
    SUM(CASE WHEN K.Creditor = 'T' AND L.ISARREARS = 0 THEN ISNULL(NULLIF(L.AMOUNTREQUIRED, 0), L.Amount) END) AS Asked
  FROM dbo.PRHistDed L
  JOIN dbo.PR_DEDUCTION K ON K.DeductionKey = L.DeductionKey AND K.Classification = 'O' AND K.IsVoluntary = 0
  LEFT JOIN dbo.VendorAffiliated V ON V.Vendor_ID = L.APVENDORKEY
  WHERE L.PRHistoryKey = H.PRHistoryKey AND ISNULL(V.ACH_ChildSupportOnly, 0) = 0) C
CROSS APPLY (SELECT C.Amount * ISNULL(S.MostPart, S.Part) + C.Levied * ISNULL(S.BeyondPart, S.Part) AS Amount) O
GROUP BY H.EmployeeKey, H.PRTaxGroupKey, S.LastDay

INSERT INTO #creditors (EmployeeKey, PRTaxGroupKey, LastDay, Most, Net, Kept, Before, Levied, Quarter)
SELECT D.EmployeeKey, D.PRTaxGroupKey, D.LastDay, M.Most - ISNULL(T.Taken, 0), D.Net, ROUND(ISNULL(T.Kept, 0), 2),
  ISNULL(T.Net, 0), ISNULL(T.Levied, 0), ISNULL(T.Quarter, 0)
FROM #debtor D
JOIN #most M ON M.EmployeeKey = D.EmployeeKey AND M.PRTaxGroupKey = D.PRTaxGroupKey AND M.LastDay = D.LastDay
  AND M.PRHistoryKey = 0
LEFT JOIN #taken T ON T.EmployeeKey = D.EmployeeKey AND T.PRTaxGroupKey = D.PRTaxGroupKey AND T.LastDay = D.LastDay
GO
