IF OBJECT_ID('dbo.PR_BUILD_CLAIMS', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_CLAIMS
GO
-- Divides what taxes leave of the caller's checks (#check, #period, #pay) among all to whom something is due, one after
-- the other, and puts into its #share how much each gets, and in which place. Called by PR_BUILD_STEP02.
CREATE PROCEDURE dbo.PR_BUILD_CLAIMS @CheckDate datetime AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @place int, @last int
CREATE TABLE #creditors (
  EmployeeKey char(8) COLLATE DATABASE_DEFAULT,
  PRTaxGroupKey nvarchar(15) COLLATE DATABASE_DEFAULT,
  LastDay datetime,
  Most decimal(28, 10),
  Net money,
  Kept money,
  Before money,
  Levied money,
  Quarter money
)
EXEC dbo.PR_BUILD_CREDITORS @CheckDate

-- Of several weeks on a check each bears its own support, and no more of it than the share below: several orders divide
-- that. A percentage is due of all weeks together.
SELECT D.DueKey, P.EmployeeKey, P.PRTaxGroupKey, P.LastDay,
  (P.Wages - P.Taxes) * D.AmountRequired
    / SUM(D.AmountRequired) OVER (PARTITION BY P.EmployeeKey, P.PRTaxGroupKey, P.LastDay) AS ADE
INTO #support
FROM (SELECT *, COUNT(*) OVER (PARTITION BY EmployeeKey, PRTaxGroupKey) AS Periods FROM #period) P
JOIN dbo.PR_WORK_BUILD_DUE D
  ON D.EmployeeKey = P.EmployeeKey
    AND D.PRTaxGroupKey = P.PRTaxGroupKey
    AND D.WeekEnding >= P.FirstDay
    AND D.WeekEnding < DATEADD(day, 1, P.LastDay)
JOIN dbo.PR_DEDUCTION K ON K.DeductionKey = D.DeductionKey AND K.Step01 = 'AMOUNT'
JOIN dbo.PR_DEDUCTION_EMPLOYEE S
  ON S.EmployeeKey = D.EmployeeKey AND S.PRTaxGroupKey = D.PRTaxGroupKey AND S.DeductionKey = D.DeductionKey
WHERE P.Periods > 1
  AND P.Frequency = 'W'
  AND S.Frequency = 'W'
  AND D.Creditor = 'S'
  AND D.ArrearsKey IS NULL
  AND D.AmountRequired > 0

-- The law leaves people a part of what taxes leave, whoever wants the rest. Support gets half, or what the employee's
-- "ADE Percent" says beyond a quarter; a tax office all but the minimum that its notice leaves; a bankruptcy court all.
-- Student loans, told by their 15 % (20 USC 1095a), get no more than a quarter of the period with all others, also as
-- arrears.
SELECT D.DueKey, D.EmployeeKey, D.PRTaxGroupKey, D.LeaveMinimum, D.NetPercent, D.AmountRequired,
  CONVERT(money, 0) AS Amount, D.IsVoluntary, D.Creditor, D.Most AS Limit,
  CASE
    WHEN D.PretaxAmount IS NOT NULL THEN D.PretaxAmount
    WHEN W.ADE * P.Share < D.AmountRequired THEN CASE WHEN W.ADE > 0 THEN ROUND(W.ADE * P.Share, 2, 1) ELSE 0 END
    WHEN D.NetPercent IS NULL THEN D.AmountRequired
    WHEN C.ADE <= 0 THEN 0
    WHEN D.Most < ROUND(C.ADE * D.NetPercent / 100, 2) THEN D.Most
    ELSE ROUND(C.ADE * D.NetPercent / 100, 2)
  END AS Due,
  CASE
    WHEN D.IsVoluntary = 0
      THEN CASE
          WHEN C.ADE <= 0 THEN 0
          WHEN D.Creditor = 'T' AND D.OrderPercent <= 15 THEN ROUND(C.ADE * P.Share + ISNULL(R.Quarter, 0), 2, 1)
          WHEN D.Creditor = 'C' AND R.Most < C.ADE * P.Share THEN ROUND(R.Most, 2, 1)
          ELSE ROUND(C.ADE * P.Share, 2, 1)
        END
  END AS Most,
  CASE
    WHEN D.AmountRequired < 0 THEN 0
    WHEN D.IsVoluntary = 0 THEN CASE D.Creditor WHEN 'S' THEN 1 WHEN 'C' THEN 3 ELSE 2 END
    WHEN D.PretaxAmount IS NOT NULL THEN 4
    ELSE 5
  END AS Rank,
  CASE WHEN D.ArrearsKey IS NULL THEN 0 ELSE 1 END AS IsArrears,
  D.IsProrated, D.Sequence
INTO #claim
FROM (SELECT *, MAX(NetPercent) OVER (PARTITION BY EmployeeKey, PRTaxGroupKey, DeductionKey) AS OrderPercent
  FROM dbo.PR_WORK_BUILD_DUE) D
JOIN #check C ON C.EmployeeKey = D.EmployeeKey AND C.PRTaxGroupKey = D.PRTaxGroupKey
LEFT JOIN dbo.EmployeePRMaster M ON M.Employee_ID = D.EmployeeKey
LEFT JOIN (SELECT EmployeeKey, PRTaxGroupKey, SUM(CASE WHEN Most > 0 THEN Most ELSE 0 END) AS Most,
    SUM(Quarter) AS Quarter
  FROM #creditors
  GROUP BY EmployeeKey, PRTaxGroupKey) R ON R.EmployeeKey = D.EmployeeKey AND R.PRTaxGroupKey = D.PRTaxGroupKey
LEFT JOIN #support W ON W.DueKey = D.DueKey
CROSS APPLY (SELECT
    CASE
      WHEN D.Creditor = 'T' AND D.OrderPercent <= 15 THEN 0.25
      WHEN D.Creditor = 'T' AND D.LeaveMinimum > 0 THEN 1
      WHEN M.ADEPercent > 25 AND D.Creditor IN ('S', 'T') THEN M.ADEPercent / 100
      WHEN D.Creditor = 'S' THEN 0.5
      WHEN D.Creditor = 'B' THEN 1
      WHEN M.ADEPercent > 0 AND M.ADEPercent < 25 THEN M.ADEPercent / 100
      WHEN D.Creditor = 'C' THEN 1
      ELSE 0.25
    END AS Share) P

-- Creditors get of each week what its support leaves of their limit: what that takes beyond it lowers no other week's.
UPDATE D
SET Most = D.Most + S.Beyond
FROM #claim D
JOIN (SELECT W.EmployeeKey, W.PRTaxGroupKey, SUM(W.Due - CASE WHEN R.Most > 0 THEN R.Most ELSE 0 END) AS Beyond
  FROM (SELECT W.EmployeeKey, W.PRTaxGroupKey, W.LastDay, SUM(D.Due) AS Due
    FROM #support W
    JOIN #claim D ON D.DueKey = W.DueKey
    GROUP BY W.EmployeeKey, W.PRTaxGroupKey, W.LastDay) W
  JOIN #creditors R
    ON R.EmployeeKey = W.EmployeeKey AND R.PRTaxGroupKey = W.PRTaxGroupKey AND R.LastDay = W.LastDay
  WHERE W.Due > R.Most
  GROUP BY W.EmployeeKey, W.PRTaxGroupKey) S ON S.EmployeeKey = D.EmployeeKey AND S.PRTaxGroupKey = D.PRTaxGroupKey
WHERE D.Creditor = 'C'

-- One after the other, arrears behind what is due now. Prorated ones share one place.
SELECT D.*,
  DENSE_RANK() OVER (PARTITION BY D.EmployeeKey, D.PRTaxGroupKey
    ORDER BY D.Rank, D.IsArrears,
    CASE WHEN D.IsProrated = 1 THEN P.Sequence ELSE D.Sequence END,
    D.IsProrated DESC,
    CASE WHEN D.IsProrated = 1 THEN 0 ELSE D.DueKey END) AS Place
INTO #due
FROM #claim D
LEFT JOIN (SELECT EmployeeKey, PRTaxGroupKey, MIN(Sequence) AS Sequence
  FROM #claim
  WHERE IsProrated = 1
  GROUP BY EmployeeKey, PRTaxGroupKey) P ON P.EmployeeKey = D.EmployeeKey AND P.PRTaxGroupKey = D.PRTaxGroupKey
CREATE INDEX IX_due ON #due (Place, EmployeeKey, PRTaxGroupKey)
-- What must remain of each pay period is net wages: neither expenses nor what insurance and savings take afterwards. A
-- period with less than that leaves all, and has nothing for a percentage either: the period's next check makes up for
-- that (Missed).
UPDATE D
SET Due =
    CASE
      WHEN D.Limit < M.Due AND D.Limit < D.Due + M.Missed THEN D.Limit
      WHEN M.Due < D.Due + M.Missed THEN M.Due
      ELSE D.Due + M.Missed
    END,
  LeaveMinimum = M.Amount + C.Earnings - C.Disposable
    + ISNULL((SELECT SUM(L.Due) FROM #due L
        WHERE L.EmployeeKey = D.EmployeeKey
          AND L.PRTaxGroupKey = D.PRTaxGroupKey
          AND L.Place > D.Place
          AND L.Due > 0
          AND L.IsVoluntary = 1),
      0)
FROM #due D
JOIN #check C ON C.EmployeeKey = D.EmployeeKey AND C.PRTaxGroupKey = D.PRTaxGroupKey
JOIN (SELECT D.DueKey, SUM(K.Amount) AS Amount,
    ROUND(SUM(
        CASE
          WHEN R.Net > 0 AND R.Net - K.Amount < R.Net * D.NetPercent / 100 + X.Missed THEN R.Net - K.Amount
          ELSE R.Net * D.NetPercent / 100 + X.Missed
        END),
      2) AS Due,
    ROUND(SUM(X.Missed), 2) AS Missed
  FROM #due D
  JOIN #creditors R ON R.EmployeeKey = D.EmployeeKey AND R.PRTaxGroupKey = D.PRTaxGroupKey
  CROSS APPLY (SELECT
      CASE
        WHEN D.LeaveMinimum <= R.Kept OR R.Net <= 0 THEN 0
        WHEN D.LeaveMinimum - R.Kept < R.Net THEN D.LeaveMinimum - R.Kept
        ELSE R.Net
      END AS Amount) K
  CROSS APPLY (SELECT
      CASE
        WHEN D.Creditor = 'T' AND R.Net > 0 AND R.Before * D.NetPercent / 100 > R.Levied
          THEN R.Before * D.NetPercent / 100 - R.Levied
        ELSE 0
      END AS Missed) X
  WHERE D.LeaveMinimum > 0
  GROUP BY D.DueKey) M ON M.DueKey = D.DueKey
SELECT @place = 1, @last = MAX(Place) FROM #due
WHILE @place <= @last
BEGIN
  -- ForCreditors: what they have got so far, which counts for the next one.
  SELECT D.DueKey, D.EmployeeKey, D.PRTaxGroupKey, D.Due, T.Due AS Together, T.LastKey,
    CASE WHEN D.Most - C.ForCreditors < C.Net - D.LeaveMinimum THEN D.Most - C.ForCreditors
      ELSE C.Net - D.LeaveMinimum END AS Room
  INTO #now
  FROM #due D
  JOIN #check C ON C.EmployeeKey = D.EmployeeKey AND C.PRTaxGroupKey = D.PRTaxGroupKey
  JOIN (SELECT EmployeeKey, PRTaxGroupKey, SUM(Due) AS Due, MAX(DueKey) AS LastKey FROM #due WHERE Place = @place
    GROUP BY EmployeeKey, PRTaxGroupKey) T
    ON T.EmployeeKey = D.EmployeeKey AND T.PRTaxGroupKey = D.PRTaxGroupKey
  WHERE D.Place = @place
  UPDATE D
  SET Amount =
    CASE
      WHEN N.Room >= N.Together OR N.Due < 0 THEN N.Due
      WHEN N.Room <= 0 THEN 0
      WHEN N.DueKey = N.LastKey
        THEN N.Room
          - ISNULL((SELECT SUM(ROUND(O.Room * O.Due / NULLIF(O.Together, 0), 2))
              FROM #now O
              WHERE O.EmployeeKey = N.EmployeeKey AND O.PRTaxGroupKey = N.PRTaxGroupKey AND O.DueKey < N.DueKey),
            0)
      ELSE ROUND(N.Room * N.Due / N.Together, 2)
    END
  FROM #due D
  JOIN #now N ON N.DueKey = D.DueKey
  UPDATE C
  SET Net = C.Net - T.Amount, ForCreditors = C.ForCreditors + T.ForCreditors
  FROM #check C
  JOIN (SELECT EmployeeKey, PRTaxGroupKey, SUM(Amount) AS Amount,
      SUM(CASE WHEN IsVoluntary = 0 AND Amount > 0 THEN Amount ELSE 0 END) AS ForCreditors
    FROM #due
    WHERE Place = @place
    GROUP BY EmployeeKey, PRTaxGroupKey) T ON T.EmployeeKey = C.EmployeeKey AND T.PRTaxGroupKey = C.PRTaxGroupKey
  DROP TABLE #now
  SET @place = @place + 1
END
INSERT INTO #share (DueKey, Due, Amount, Place) SELECT DueKey, Due, Amount, Place FROM #due
GO
