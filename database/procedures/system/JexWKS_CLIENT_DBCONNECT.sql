IF OBJECT_ID('dbo.JexWKS_CLIENT_DBCONNECT', 'P') IS NOT NULL DROP PROCEDURE dbo.JexWKS_CLIENT_DBCONNECT
GO
-- Called by every workstation right after it has connected: locks that a former connection with the same process
-- number has left behind are removed.
CREATE PROCEDURE dbo.JexWKS_CLIENT_DBCONNECT AS
SET NOCOUNT ON
DELETE FROM dbo.CFG_LOCK WHERE Host_ID = CONVERT(varchar(10), @@SPID)
GO
