IF OBJECT_ID('dbo.LOCK_ACQUIRE', 'P') IS NOT NULL DROP PROCEDURE dbo.LOCK_ACQUIRE
GO
-- Takes a named lock for this connection without waiting: 1 = taken, 0 = held by another. It goes with the connection.
CREATE PROCEDURE dbo.LOCK_ACQUIRE @LockName nvarchar(50), @Scope nvarchar(50) AS
SET NOCOUNT ON
DECLARE @resource nvarchar(255), @result int
SET @resource = @LockName + ':' + @Scope
SET @result = 0
IF APPLOCK_MODE('public', @resource, 'Session') = 'NoLock'
  EXECUTE @result = sp_getapplock @Resource = @resource, @LockMode = 'Exclusive', @LockOwner = 'Session',
    @LockTimeout = 0
SELECT CASE WHEN @result >= 0 THEN 1 ELSE 0 END AS IsTaken
GO
