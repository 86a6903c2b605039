IF OBJECT_ID('dbo.PaidAgain', 'IF') IS NOT NULL DROP FUNCTION dbo.PaidAgain
GO
-- The timecards to which PR_PAY_AGAIN has copied the hours of one, whatever has become of the two since: they may have
-- turned out to be somebody else's. Older copies don't tell whose they are: any of the same week may be meant.
CREATE FUNCTION dbo.PaidAgain (@timecard int) RETURNS TABLE AS RETURN
SELECT TimecardKey, BatchKey
FROM dbo.AIM_Timecard
WHERE PaidAgainKey = @timecard
UNION ALL
SELECT N.TimecardKey, N.BatchKey
FROM dbo.AIM_Timecard T
JOIN dbo.AIM_Timecard N ON N.AssignmentKey = T.AssignmentKey AND N.WeekEnding = T.WeekEnding
  AND N.TimecardKey > T.TimecardKey
JOIN dbo.AIM_Batch B ON B.BatchKey = N.BatchKey
WHERE T.TimecardKey = @timecard
  AND N.PaidAgainKey IS NULL
  AND B.Comment LIKE '%Paid again:%'
GO
