IF OBJECT_ID('dbo.PR_OPEN_PERIOD', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_OPEN_PERIOD
GO
-- Makes the standing deductions of some frequencies due: the check that pays the period takes them. The types come as
-- 'W','B'. Whoever owes a period already, or has paid it, doesn't owe it twice, if it is opened by another of its days
-- either. The last week of a month counts for the next one if the first did for this one: that is the month's fifth
-- payday. So everybody owes twelve months a year, also if they are opened every week. When weeks begin to end on
-- another day, the first new one is due beside the last old one. The two messages in BATCH_LOG tell when a type was
-- released last. The answer is how many became due.
CREATE PROCEDURE dbo.PR_OPEN_PERIOD @WeekEndingDate datetime, @PeriodTypes nvarchar(100) AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @run int, @due int, @week datetime, @late datetime
-- Days: the shortest time between two periods.
DECLARE @longer TABLE (Frequency char(1), Days int, PeriodsPerYear int)
INSERT INTO @longer VALUES ('S', 14, 24), ('M', 28, 12), ('Q', 84, 4), ('Y', 357, 1)
SELECT @week = dbo.TimecardWeekEnd(@WeekEndingDate), @late = DATEADD(day, -28, @WeekEndingDate)
BEGIN TRANSACTION
-- Periods that nobody has worked cost nothing, once their hours can hardly come any more.
DELETE P
FROM dbo.PR_DEDUCTION_EMPLOYEE_PENDING P
JOIN dbo.PR_DEDUCTION D ON D.DeductionKey = P.DeductionKey
CROSS APPLY dbo.PayPeriod(P.Frequency, P.Weekending) X
WHERE P.Origin = 'P' AND X.LastDay < DATEADD(day, -28, GETDATE()) AND (D.IsVoluntary = 0 OR P.IsTrackArrears = 0)
  AND NOT EXISTS (SELECT * FROM dbo.AIM_Timecard T
    WHERE T.EmployeeKey = P.EmployeeKey AND T.WeekEnding >= X.FirstDay
      AND dbo.PaysPeriod(T.Frequency, T.WeekEnding, P.Frequency, X.FirstDay, X.LastDay) = 1)

-- How often each month, quarter ... has been due (Times), and how often since its first day. Twice is the last week of
-- one, which counts for the next; more often it was due by another frequency.
SELECT T.EmployeeKey, T.PRTaxGroupKey, T.DeductionKey, T.FirstDay,
  SUM(T.Times) OVER (PARTITION BY T.EmployeeKey, T.PRTaxGroupKey, T.DeductionKey ORDER BY T.FirstDay DESC
    ROWS UNBOUNDED PRECEDING) AS Since
INTO #since
FROM (SELECT S.EmployeeKey, S.PRTaxGroupKey, S.DeductionKey, X.FirstDay,
    CASE WHEN COUNT(*) = 2 AND DATEDIFF(day, MIN(D.Day), MAX(D.Day)) >= MAX(N.Days) THEN 2 ELSE 1 END AS Times
  FROM dbo.PR_DEDUCTION_EMPLOYEE S
  JOIN @longer N ON N.Frequency = S.Frequency AND @PeriodTypes LIKE '%''' + N.Frequency + '''%'
  CROSS APPLY (SELECT P.Weekending AS Day
    FROM dbo.PR_DEDUCTION_EMPLOYEE_PENDING P
    WHERE P.EmployeeKey = S.EmployeeKey AND P.PRTaxGroupKey = S.PRTaxGroupKey AND P.DeductionKey = S.DeductionKey
      AND P.Origin = 'P'
    UNION
    SELECT L.WEEKENDING
    FROM dbo.PRHist H
    JOIN dbo.PRHistDed L ON L.PRHistoryKey = H.PRHistoryKey
    WHERE H.EmployeeKey = S.EmployeeKey AND H.PRTaxGroupKey = S.PRTaxGroupKey AND H.VOIDDATETIME IS NULL
      AND H.CheckDate >= DATEADD(day, -400, @WeekEndingDate)
      AND L.DeductionKey = S.DeductionKey AND L.Source = 'STANDING' AND L.ISARREARS = 0) D
  CROSS APPLY dbo.PayPeriod(S.Frequency, D.Day) X
  WHERE S.IsActive = 1 AND D.Day <= @WeekEndingDate
  GROUP BY S.EmployeeKey, S.PRTaxGroupKey, S.DeductionKey, X.FirstDay) T
CREATE INDEX IX_since ON #since (EmployeeKey)

-- Also for employees who have just left, or were made inactive too early: they have a last check coming.
INSERT INTO dbo.PR_DEDUCTION_EMPLOYEE_PENDING (EmployeeKey, DeductionKey, PRTaxGroupKey, Origin, Frequency, Weekending,
  Amount, Comment50, IsTrackArrears, AP_VENDOR_ID, AP_VENDOR_REFERENCE)
SELECT S.EmployeeKey, S.DeductionKey, S.PRTaxGroupKey, 'P', S.Frequency, W.WeekEnding,
  CASE WHEN S.Level01Amount <> 0 THEN S.Level01Amount ELSE S.Level01Percent END,
  S.Comment50, S.IsTrackArrears, S.APVENDORKEY, S.APREFERENCE
FROM dbo.PR_DEDUCTION_EMPLOYEE S
JOIN dbo.EmployeeMaster E ON E.Employee_ID = S.EmployeeKey
CROSS APPLY (SELECT CASE WHEN S.Frequency IN ('W', 'B') THEN @week ELSE @WeekEndingDate END AS WeekEnding) W
CROSS APPLY dbo.PayPeriod(S.Frequency, W.WeekEnding) X
CROSS APPLY dbo.PayPeriod(S.Frequency, DATEADD(day, 5, W.WeekEnding)) Y -- of the payday
LEFT JOIN @longer N ON N.Frequency = S.Frequency
CROSS APPLY (SELECT COALESCE(N.Days, CASE S.Frequency WHEN 'W' THEN 4 END, 14) AS Days) A
WHERE S.IsActive = 1
  AND S.Frequency IN ('W', 'M', 'B', 'S', 'Q', 'Y')
  AND @PeriodTypes LIKE '%''' + S.Frequency + '''%'
  AND W.WeekEnding >= ISNULL(S.DateBegin, W.WeekEnding)
  AND W.WeekEnding < DATEADD(day, 1, ISNULL(S.DateEnd, W.WeekEnding))
  AND (E.Status = '1' OR EXISTS (SELECT * FROM dbo.OrderAssignment A
    WHERE A.Employee_ID = S.EmployeeKey AND ISNULL(A.End_Actual_Date, @late) >= @late))
  AND NOT EXISTS (SELECT * FROM dbo.PR_DEDUCTION_EMPLOYEE_PENDING P
    WHERE P.EmployeeKey = S.EmployeeKey AND P.PRTaxGroupKey = S.PRTaxGroupKey AND P.DeductionKey = S.DeductionKey
      AND P.Origin = 'P' AND P.Weekending BETWEEN X.FirstDay AND X.LastDay
      AND ABS(DATEDIFF(day, P.Weekending, W.WeekEnding)) < A.Days)
  AND NOT EXISTS (SELECT * FROM dbo.PRHist H
    JOIN dbo.PRHistDed L ON L.PRHistoryKey = H.PRHistoryKey
    WHERE H.EmployeeKey = S.EmployeeKey AND H.CheckDate >= DATEADD(day, -29, X.FirstDay)
      AND H.PRTaxGroupKey = S.PRTaxGroupKey AND H.VOIDDATETIME IS NULL AND L.DeductionKey = S.DeductionKey
      AND L.ISARREARS = 0 AND L.WEEKENDING BETWEEN X.FirstDay AND X.LastDay
      AND ABS(DATEDIFF(day, L.WEEKENDING, W.WeekEnding)) < A.Days)
  AND NOT EXISTS (SELECT * FROM #since T
    WHERE T.EmployeeKey = S.EmployeeKey AND T.PRTaxGroupKey = S.PRTaxGroupKey AND T.DeductionKey = S.DeductionKey
      AND T.Since > ROUND(DATEDIFF(day, T.FirstDay, Y.FirstDay) * N.PeriodsPerYear / 365.25, 0))
SET @due = @@ROWCOUNT
SELECT @run = ISNULL(MAX(BatchKey), 0) + 1 FROM dbo.BATCH_LOG WHERE Source = 'PR_OPEN_PERIOD'
INSERT INTO dbo.BATCH_LOG (BatchKey, Source, Message) VALUES (@run, 'PR_OPEN_PERIOD',
  '@WeekEndingDate = ' + CONVERT(char(10), @WeekEndingDate, 101)),
  (@run, 'PR_OPEN_PERIOD', '@PeriodTypes = ' + @PeriodTypes)
COMMIT TRANSACTION
SELECT @due AS Due
GO
