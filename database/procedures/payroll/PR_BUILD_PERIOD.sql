IF OBJECT_ID('dbo.PR_BUILD_PERIOD', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_PERIOD
GO
-- Finds the pay period of each week that this connection's payroll run pays. An employee has one payroll period with a
-- company, whatever the timecards say (26 CFR 31.3401(b)-1): the longest one for which hours are paid. Days count in
-- their week (Publication 15, "Payroll Period"); a bonus, or what is marked as a quarter's or a year's pay, is added to
-- the period in which it lies (26 CFR 31.3402(g)-1).
CREATE PROCEDURE dbo.PR_BUILD_PERIOD AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @last datetime, @latest datetime, @cycle datetime
-- Lengths of periods are compared by their places in DWBSMQY, from a day to a year. Regular: the longest one for which
-- hours are paid; 0 when there is nothing but a bonus or the like.
SELECT L.EmployeeKey, L.PRTaxGroupKey, L.WeekEnding, MIN(CHARINDEX(L.Frequency, 'DWBSMQY')) AS Length,
  MAX(CASE C.IsAmountOnly WHEN 0 THEN CHARINDEX(L.Frequency, 'DWBSM') ELSE 0 END) AS Regular
INTO #week
FROM dbo.PR_RUN_LINE L
JOIN dbo.CodePayBill C ON C.Code = L.PayBillCode
GROUP BY L.EmployeeKey, L.PRTaxGroupKey, L.WeekEnding
SELECT EmployeeKey, PRTaxGroupKey, MIN(Length) AS Length, MAX(Regular) AS Regular
INTO #person
FROM #week
GROUP BY EmployeeKey, PRTaxGroupKey
CREATE UNIQUE INDEX IX_person ON #person (EmployeeKey, PRTaxGroupKey)
SELECT @latest = MAX(WeekEnding) FROM #week

-- A bonus by itself goes by the hours that were paid last.
UPDATE P
SET Regular = ISNULL((SELECT TOP 1 CHARINDEX(LEFT(E.Frequency, 1), 'DWBSM')
  FROM dbo.PRHist H
  JOIN dbo.PRHistEarn E ON E.PRHistoryKey = H.PRHistoryKey
  JOIN dbo.CodePayBill C ON C.Code = E.EARNINGSKEY AND C.IsAmountOnly = 0
  WHERE H.EmployeeKey = P.EmployeeKey AND H.PRTaxGroupKey = P.PRTaxGroupKey AND H.VOIDDATETIME IS NULL
    AND E.Frequency LIKE '[DWBSM]%'
  ORDER BY H.CheckDate DESC, CHARINDEX(LEFT(E.Frequency, 1), 'DWBSM') DESC), P.Length)
FROM #person P
WHERE P.Regular = 0

-- What earlier checks have paid around these weeks.
SELECT DISTINCT W.EmployeeKey, W.PRTaxGroupKey, W.WeekEnding, H.PRHistoryKey, E.WEEKENDING AS Paid,
  LEFT(E.Frequency, 1) AS Frequency
INTO #earlier
FROM #week W
JOIN dbo.PRHist H
  ON H.EmployeeKey = W.EmployeeKey
    AND H.PRTaxGroupKey = W.PRTaxGroupKey
    AND H.CheckDate > DATEADD(day, -31, W.WeekEnding)
    AND H.VOIDDATETIME IS NULL
JOIN dbo.PRHistEarn E
  ON E.PRHistoryKey = H.PRHistoryKey
    AND E.WEEKENDING > DATEADD(day, -10, W.WeekEnding)
    AND E.WEEKENDING < DATEADD(day, 31, W.WeekEnding)
JOIN dbo.CodePayBill C ON C.Code = E.EARNINGSKEY AND C.IsAmountOnly = 0

-- Late pay belongs to the longer period that one of them has paid.
SELECT E.EmployeeKey, E.PRTaxGroupKey, E.WeekEnding, MIN(E.Paid) AS LastDay,
  MAX(CHARINDEX(E.Frequency, 'DWBSM')) AS Length
INTO #paid
FROM #earlier E
WHERE E.Paid >= E.WeekEnding
  AND E.Paid < DATEADD(day, CASE E.Frequency WHEN 'B' THEN 14 WHEN 'S' THEN 16 WHEN 'M' THEN 31 END, E.WeekEnding)
  AND EXISTS (SELECT * FROM dbo.PRHistDed D
    WHERE D.PRHistoryKey = E.PRHistoryKey AND D.DeductionKey = 'FIT' AND D.WEEKENDING = E.Paid)
GROUP BY E.EmployeeKey, E.PRTaxGroupKey, E.WeekEnding
CREATE UNIQUE INDEX IX_paid ON #paid (EmployeeKey, PRTaxGroupKey, WeekEnding)

-- Two weeks end as the last ones did of which an earlier check has paid both. Who has none goes by most of the others,
-- and by who is paid for two weeks now: a single card tells nothing, because it may be late, or the last one of somebody
-- who has left.
SELECT P.EmployeeKey, P.PRTaxGroupKey, MAX(D.WEEKENDING) AS LastDay, 1 AS IsOwn
INTO #both
FROM #person P
JOIN dbo.PRHist H
  ON H.EmployeeKey = P.EmployeeKey
    AND H.PRTaxGroupKey = P.PRTaxGroupKey
    AND H.CheckDate > DATEADD(day, -92, @latest)
    AND H.VOIDDATETIME IS NULL
JOIN dbo.PRHistDed D ON D.PRHistoryKey = H.PRHistoryKey AND D.DeductionKey = 'FIT'
JOIN dbo.PRHistEarn B
  ON B.PRHistoryKey = H.PRHistoryKey AND B.Frequency LIKE 'B%' AND B.WEEKENDING = DATEADD(day, -7, D.WEEKENDING)
WHERE P.Regular = 3
  AND NOT EXISTS (SELECT * FROM dbo.PRHistDed O -- taxed by itself: of another period
    WHERE O.PRHistoryKey = H.PRHistoryKey AND O.DeductionKey = 'FIT' AND O.WEEKENDING = B.WEEKENDING)
GROUP BY P.EmployeeKey, P.PRTaxGroupKey
INSERT INTO #both
SELECT W.EmployeeKey, W.PRTaxGroupKey, MAX(W.WeekEnding), 0
FROM #person P
JOIN #week W ON W.EmployeeKey = P.EmployeeKey AND W.PRTaxGroupKey = P.PRTaxGroupKey
JOIN #week B
  ON B.EmployeeKey = W.EmployeeKey
    AND B.PRTaxGroupKey = W.PRTaxGroupKey
    AND B.WeekEnding = DATEADD(day, -7, W.WeekEnding)
WHERE P.Regular = 3
  AND NOT EXISTS (SELECT * FROM #both O WHERE O.EmployeeKey = P.EmployeeKey AND O.PRTaxGroupKey = P.PRTaxGroupKey)
GROUP BY W.EmployeeKey, W.PRTaxGroupKey
UPDATE #both SET LastDay = DATEADD(day, (DATEDIFF(day, LastDay, @latest) / 14 + 1) * 14, LastDay)
CREATE UNIQUE INDEX IX_both ON #both (EmployeeKey, PRTaxGroupKey)
SELECT @cycle = (SELECT TOP 1 LastDay FROM #both GROUP BY LastDay ORDER BY SUM(IsOwn) DESC, COUNT(*) DESC, LastDay),
  @last = dbo.TimecardWeekEnd(MAX(W.WeekEnding))
FROM #week W
JOIN #person P ON P.EmployeeKey = W.EmployeeKey AND P.PRTaxGroupKey = W.PRTaxGroupKey AND P.Regular = 3
SELECT W.EmployeeKey, W.PRTaxGroupKey, W.WeekEnding,
  COALESCE(B.LastDay, CASE P.Regular WHEN 3 THEN @cycle END, H.LastDay, @last, W.WeekEnding) AS LastDay,
  SUBSTRING('WWBSMQY', CASE WHEN H.Length > P.Regular THEN H.Length ELSE P.Regular END, 1) AS Frequency
INTO #period
FROM #week W
JOIN #person P ON P.EmployeeKey = W.EmployeeKey AND P.PRTaxGroupKey = W.PRTaxGroupKey
LEFT JOIN #paid H
  ON H.EmployeeKey = W.EmployeeKey AND H.PRTaxGroupKey = W.PRTaxGroupKey AND H.WeekEnding = W.WeekEnding
LEFT JOIN #both B
  ON B.EmployeeKey = W.EmployeeKey AND B.PRTaxGroupKey = W.PRTaxGroupKey AND B.IsOwn = 1

-- Some customers' weeks end on another day than the agency's, and that may change, too: a whole week counts by its
-- middle.
SELECT EmployeeKey, PRTaxGroupKey, WeekEnding
INTO #whole
FROM #week
WHERE Length = 2 AND Regular = 2
UNION
SELECT EmployeeKey, PRTaxGroupKey, Paid
FROM #earlier
WHERE Frequency = 'W' AND Paid < DATEADD(day, 10, WeekEnding)
CREATE UNIQUE INDEX IX_whole ON #whole (EmployeeKey, PRTaxGroupKey, WeekEnding)
UPDATE P
SET LastDay = CASE WHEN N.WeekEnding IS NULL THEN P.WeekEnding ELSE dbo.MiddleOfWeek(P.WeekEnding) END
FROM #period P
LEFT JOIN #whole N
  ON N.EmployeeKey = P.EmployeeKey AND N.PRTaxGroupKey = P.PRTaxGroupKey AND N.WeekEnding = P.WeekEnding
WHERE P.Frequency = 'W'

SELECT V.WeekEnding, V.Frequency, V.LastDay AS Counted, P.FirstDay, P.LastDay
INTO #days
FROM (SELECT DISTINCT WeekEnding, Frequency, LastDay FROM #period) V
CROSS APPLY dbo.PayPeriod(V.Frequency,
  CASE V.Frequency
    WHEN 'W' THEN dbo.TimecardWeekEnd(V.LastDay)
    WHEN 'B' THEN DATEADD(day, -(DATEDIFF(day, V.WeekEnding, V.LastDay) / 14) * 14, V.LastDay)
    ELSE V.WeekEnding
  END) P
INSERT INTO dbo.PR_WORK_BUILD_PERIOD (EmployeeKey, PRTaxGroupKey, WeekEnding, Frequency, FirstDay, LastDay, PaidWeek)
SELECT W.EmployeeKey, W.PRTaxGroupKey, W.WeekEnding, W.Frequency, D.FirstDay, D.LastDay,
  MAX(W.WeekEnding) OVER (PARTITION BY W.EmployeeKey, W.PRTaxGroupKey, D.LastDay)
FROM #period W
JOIN #days D ON D.WeekEnding = W.WeekEnding AND D.Frequency = W.Frequency AND D.Counted = W.LastDay

-- So a week's days begin after the last of those before it, and end with its own last one.
UPDATE P
SET FirstDay = ISNULL(DATEADD(day, 1, N.Earlier), P.FirstDay), LastDay = ISNULL(N.Own, P.LastDay)
FROM dbo.PR_WORK_BUILD_PERIOD P
JOIN (SELECT D.EmployeeKey, D.PRTaxGroupKey, D.LastDay,
    MAX(CASE WHEN W.WeekEnding < DATEADD(day, -3, D.LastDay) THEN W.WeekEnding END) AS Earlier,
    MAX(CASE WHEN W.WeekEnding > D.LastDay THEN W.WeekEnding END) AS Own
  FROM (SELECT DISTINCT EmployeeKey, PRTaxGroupKey, LastDay FROM dbo.PR_WORK_BUILD_PERIOD WHERE Frequency = 'W') D
  JOIN #whole W
    ON W.EmployeeKey = D.EmployeeKey
      AND W.PRTaxGroupKey = D.PRTaxGroupKey
      AND W.WeekEnding > DATEADD(day, -7, D.LastDay)
      AND W.WeekEnding < DATEADD(day, 4, D.LastDay)
  GROUP BY D.EmployeeKey, D.PRTaxGroupKey, D.LastDay) N
  ON N.EmployeeKey = P.EmployeeKey AND N.PRTaxGroupKey = P.PRTaxGroupKey AND N.LastDay = P.LastDay
WHERE P.Frequency = 'W'
GO
