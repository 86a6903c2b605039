IF OBJECT_ID('dbo.JexEM_CLEAR_LOCKS', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEM_CLEAR_LOCKS
GO
-- Releases this connection's record locks of an employee, at the end of the wizard that has made the record.
CREATE PROCEDURE dbo.JexEM_CLEAR_LOCKS @employee char(8) AS
SET NOCOUNT ON
DELETE FROM dbo.CFG_LOCK WHERE ID = @employee AND Lock_Type = 'R' AND Host_ID = CONVERT(nvarchar(10), @@SPID)
GO
