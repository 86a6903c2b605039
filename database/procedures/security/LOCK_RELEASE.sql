IF OBJECT_ID('dbo.LOCK_RELEASE', 'P') IS NOT NULL DROP PROCEDURE dbo.LOCK_RELEASE
GO
-- Gives back a named lock of this connection; does nothing when it holds none.
CREATE PROCEDURE dbo.LOCK_RELEASE @LockName nvarchar(50), @Scope nvarchar(50) AS
SET NOCOUNT ON
DECLARE @resource nvarchar(255)
SET @resource = @LockName + ':' + @Scope
IF APPLOCK_MODE('public', @resource, 'Session') <> 'NoLock'
  EXECUTE sp_releaseapplock @Resource = @resource, @LockOwner = 'Session'
GO
