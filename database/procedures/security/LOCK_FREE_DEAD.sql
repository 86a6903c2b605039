IF OBJECT_ID('dbo.LOCK_FREE_DEAD', 'P') IS NOT NULL DROP PROCEDURE dbo.LOCK_FREE_DEAD
GO
-- Frees a record that a workstation has locked and left behind when it died; answers how many locks that were. Every
-- connection that locks records holds a named lock of its own, which goes with it.
CREATE PROCEDURE dbo.LOCK_FREE_DEAD @table nvarchar(50), @record nvarchar(50) AS
SET NOCOUNT ON
DECLARE @host nvarchar(10), @holder nvarchar(40), @free int
SELECT @host = RTRIM(Host_ID) FROM dbo.CFG_LOCK WHERE TABLE_NAME = @table AND ID = @record AND Lock_Type = 'R'
SET @holder = 'Connection ' + @host
SET @free = -1
IF @host <> CONVERT(nvarchar(10), @@SPID) EXECUTE @free = sp_getapplock @holder, 'Exclusive', 'Session', 0
IF @free >= 0
BEGIN
  DELETE FROM dbo.CFG_LOCK WHERE TABLE_NAME = @table AND ID = @record AND Lock_Type = 'R' AND Host_ID = @host
  SET @free = @@ROWCOUNT
  EXECUTE sp_releaseapplock @holder, 'Session'
END
SELECT CASE WHEN @free > 0 THEN @free ELSE 0 END AS Freed
GO
