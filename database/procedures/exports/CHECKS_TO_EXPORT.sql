IF OBJECT_ID('dbo.CHECKS_TO_EXPORT', 'P') IS NOT NULL DROP PROCEDURE dbo.CHECKS_TO_EXPORT
GO
-- Fills the caller's #exported (PRHistoryKey, Sign) with the checks of some days for somebody outside, of a company or of
-- all: paid (1), or void after he was told of them (-1). What was issued, void or void no more after its day had been
-- exported belongs to the first day of the next export. So the same days have the same checks again, and days that follow
-- each other have each check once.
CREATE PROCEDURE dbo.CHECKS_TO_EXPORT @export nvarchar(10), @group nvarchar(15), @start datetime, @end datetime,
  @description nvarchar(100) AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @log int
BEGIN TRANSACTION
EXEC sp_getapplock 'What others know of checks', 'Exclusive', 'Transaction' -- one after the other
INSERT INTO dbo.GL_EXPORT_TO_GP_LOG (Export, Description, PRTaxGroupKey, DateBegin, DateEnd, IsMarked)
VALUES (@export, @description, @group, @start, @end, 1)
SET @log = SCOPE_IDENTITY()
-- Who exports week by week, and then a month, has only looked at it: what he saw there first is still to come.
IF EXISTS (SELECT * FROM dbo.GL_EXPORT_TO_GP_LOG
  WHERE Export = @export AND PRTaxGroupKey = @group AND DateBegin > @start AND DateEnd <= @end)
  SET @log = 0
-- Else this file takes the place of the last one that began on the same day: what only that one had is free for others.
UPDATE E
SET LogKey = CASE WHEN E.Day < DATEADD(day, 1, @end) THEN @log ELSE 0 END
FROM dbo.PR_EXPORTED_CHECK E
JOIN dbo.PRHist H ON H.PRHistoryKey = E.PRHistoryKey AND @group IN ('(ALL)', H.PRTaxGroupKey)
WHERE @log > 0
  AND E.Export = @export
  AND E.Day >= @start
  AND E.LogKey IN (SELECT 0 UNION ALL SELECT LogKey FROM dbo.GL_EXPORT_TO_GP_LOG WHERE DateBegin = @start)
INSERT INTO dbo.PR_EXPORTED_CHECK (Export, PRHistoryKey, Sign, Day, LogKey)
SELECT @export, N.PRHistoryKey, N.Sign, CASE WHEN N.Day < @start THEN @start ELSE N.Day END, @log
FROM (SELECT H.PRHistoryKey, H.PRTaxGroupKey, H.CheckDate,
    CASE WHEN H.VOIDDATETIME IS NULL THEN 1 ELSE 0 END - ISNULL(T.Told, 0) AS Sign,
    CASE
      WHEN T.LastDay > ISNULL(H.VOIDDATETIME, H.CheckDate) THEN T.LastDay
      ELSE ISNULL(H.VOIDDATETIME, H.CheckDate)
    END AS Day
  FROM dbo.PRHist H
  LEFT JOIN (SELECT PRHistoryKey, SUM(Sign) AS Told, MAX(Day) AS LastDay
    FROM dbo.PR_EXPORTED_CHECK
    WHERE Export = @export
    GROUP BY PRHistoryKey) T ON T.PRHistoryKey = H.PRHistoryKey
  WHERE H.CheckbookKey > '' AND @group IN ('(ALL)', H.PRTaxGroupKey)) N
WHERE N.Sign <> 0
  AND N.Day < DATEADD(day, 1, @end)
  AND (N.Day >= @start
    OR EXISTS (SELECT * FROM dbo.GL_EXPORT_TO_GP_LOG L
      WHERE L.Export = @export
        AND L.IsMarked = 1
        AND L.PRTaxGroupKey IN ('(ALL)', N.PRTaxGroupKey)
        AND N.CheckDate >= L.DateBegin
        AND N.CheckDate < DATEADD(day, 1, L.DateEnd)))
INSERT INTO #exported (PRHistoryKey, Sign)
SELECT E.PRHistoryKey, SUM(E.Sign)
FROM dbo.PR_EXPORTED_CHECK E
JOIN dbo.PRHist H ON H.PRHistoryKey = E.PRHistoryKey AND @group IN ('(ALL)', H.PRTaxGroupKey)
LEFT JOIN dbo.GL_EXPORT_TO_GP_LOG L ON L.LogKey = E.LogKey
WHERE E.Export = @export
  AND E.Day >= @start
  AND E.Day < DATEADD(day, 1, @end)
  -- Sums of wages don't tell their days. If these overlap, as 1/1 to 1/8 and 1/8 to 1/15, the first file has both days.
  AND (@export <> 'WAGES'
    OR E.LogKey = 0
    OR L.DateBegin <= @start AND L.DateEnd >= @end
    OR L.DateBegin >= @start AND L.DateEnd <= @end)
GROUP BY E.PRHistoryKey
HAVING SUM(E.Sign) <> 0
COMMIT TRANSACTION
GO
