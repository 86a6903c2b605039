IF OBJECT_ID('dbo.ZOZUDUDID_CHANGES', 'P') IS NOT NULL DROP PROCEDURE dbo.ZOZUDUDID_CHANGES
GO
-- Which records the timesheet service is to be told of now: those that the user has changed, and what has waited for ten
-- minutes, because somebody has left Korvel or the service didn't answer. Of deleted ones it can't be told.
CREATE PROCEDURE dbo.ZOZUDUDID_CHANGES AS
SET NOCOUNT ON
SELECT Context, RecordKey, MAX(ChangeKey) AS LastKey, dbo.ZozuDudidKnows(Context, RecordKey) AS IsKnown
FROM dbo.ZozuDudidChange
WHERE ChangeUser = dbo.CurrentUserKey() OR ChangeDatetime < DATEADD(minute, -10, GETDATE())
GROUP BY Context, RecordKey
ORDER BY MAX(ChangeKey)
GO
