IF OBJECT_ID('dbo.RP_PRECHECK', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_PRECHECK
GO
-- Asked before a report of the explorer runs, with its number and the values of its prompts. The answer is empty when
-- they are good; else its first letter says what it is (F the report doesn't run, W warning, I information), then comes
-- the text.
CREATE PROCEDURE dbo.RP_PRECHECK @report nvarchar(20), @p1 nvarchar(255) = NULL, @p2 nvarchar(255) = NULL,
  @p3 nvarchar(255) = NULL, @p4 nvarchar(255) = NULL, @p5 nvarchar(255) = NULL,
    @p6 nvarchar(255) = NULL, @p7 nvarchar(255) = NULL, @p8 nvarchar(255) = NULL, @p9 nvarchar(255) = NULL,
    @p10 nvarchar(255) = NULL AS
SET NOCOUNT ON
DECLARE @dates TABLE (Number int, Type nvarchar(30), Prompt nvarchar(100), Day datetime)
INSERT INTO @dates
SELECT P.parameter_number, P.parameter_type, P.screen_prompt,
  CASE WHEN ISDATE(V.Value) = 1 THEN CONVERT(datetime, V.Value) END
FROM dbo.CFG_Reports R
JOIN dbo.CFG_Report_Params P ON P.Report_ID = R.REPORT_ID
  AND P.parameter_type IN ('DATE', 'DATE_RANGE_START', 'DATE_RANGE_END')
JOIN (VALUES (1, @p1), (2, @p2), (3, @p3), (4, @p4), (5, @p5), (6, @p6), (7, @p7), (8, @p8), (9, @p9),
  (10, @p10)) V (Number, Value) ON V.Number = P.parameter_number
WHERE R.REPORT_NUMBER = @report
SELECT ISNULL((SELECT TOP 1 'FPlease enter a date for "' + Prompt + '".' FROM @dates WHERE Day IS NULL ORDER BY Number),
  ISNULL((SELECT TOP 1 'FThe date range ends before it starts.'
      FROM @dates S
      JOIN @dates E ON E.Number = S.Number + 1 AND E.Type = 'DATE_RANGE_END'
      WHERE S.Type = 'DATE_RANGE_START' AND E.Day < S.Day),
    '')) AS Answer
GO
