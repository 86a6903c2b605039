IF OBJECT_ID('dbo.ZOZUDUDID_CHANGES', 'P') IS NOT NULL DROP PROCEDURE dbo.ZOZUDUDID_CHANGES
GO
-- Which records the timesheet service is to be told of now: those that the user has changed, and what has waited for
-- ten minutes, because somebody has left Korvel or the service didn't answer. Who gets these takes them over, or all
-- colleagues would tell of them; nobody waits for what is just being saved. A few at a time, the latest first: a change
-- of thousands holds nobody up. The service can't be told of deleted ones.
CREATE PROCEDURE dbo.ZOZUDUDID_CHANGES AS
SET NOCOUNT ON
DECLARE @user nvarchar(36), @late datetime
SELECT @user = dbo.CurrentUserKey(), @late = DATEADD(minute, -10, GETDATE())
IF EXISTS (SELECT * FROM dbo.ZozuDudidChange WHERE ChangeDatetime < @late)
  UPDATE dbo.ZozuDudidChange WITH (READPAST, READCOMMITTEDLOCK) SET ChangeUser = @user, ChangeDatetime = GETDATE()
  WHERE ChangeDatetime < @late
SELECT Context, RecordKey, LastKey, dbo.ZozuDudidKnows(Context, RecordKey) AS IsKnown
FROM (SELECT TOP 100 Context, RecordKey, MAX(ChangeKey) AS LastKey
  FROM dbo.ZozuDudidChange
  WHERE ChangeUser = @user
  GROUP BY Context, RecordKey
  ORDER BY MAX(ChangeKey) DESC) C
GO
