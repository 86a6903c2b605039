IF OBJECT_ID('dbo.STE_GET_LOG', 'P') IS NOT NULL DROP PROCEDURE dbo.STE_GET_LOG
GO
-- How a check was calculated: its lines with what they were reckoned from.
CREATE PROCEDURE dbo.STE_GET_LOG @check int AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
SELECT Line
FROM (SELECT 1 AS Part, 0 AS Place,
    'Check for ' + RTRIM(EMNAMEFIRSTLAST) + ', ' + CONVERT(nvarchar(10), CheckDate, 101) AS Line
  FROM dbo.PRHist
  WHERE PRHistoryKey = @check
  UNION ALL
  SELECT 2, LineKey,
    RTRIM(EARNINGSKEY) + ': ' + RTRIM(CONVERT(decimal(9, 2), Units)) + ' x ' + RTRIM(CONVERT(decimal(9, 2), Rate))
      + ' = ' + CONVERT(nvarchar(20), Amount, 1)
  FROM dbo.PRHistEarn
  WHERE PRHistoryKey = @check
  UNION ALL
  SELECT 3, LineKey,
    RTRIM(DeductionKey) + CASE Responsible WHEN 'M' THEN ' (employer)' ELSE '' END
      + ISNULL(' ' + NULLIF(MAGMEDIA01, ''), '') + ': ' + CONVERT(nvarchar(20), Amount, 1)
      + CASE WHEN Earnings <> 0 THEN ' on ' + CONVERT(nvarchar(20), EARNINGSUSED, 1) ELSE '' END
      + CASE WHEN AMOUNTREQUIRED > Amount THEN ' of ' + CONVERT(nvarchar(20), AMOUNTREQUIRED, 1) ELSE '' END
      + ISNULL('  ' + NULLIF(Comment50, ''), '')
  FROM dbo.PRHistDed
  WHERE PRHistoryKey = @check
  UNION ALL
  SELECT 4, 0, 'Net: ' + CONVERT(nvarchar(20), CheckAmount, 1)
  FROM dbo.PRHist
  WHERE PRHistoryKey = @check) L
ORDER BY Part, Place
GO
