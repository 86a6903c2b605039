IF OBJECT_ID('dbo.IsConnected', 'FN') IS NOT NULL DROP FUNCTION dbo.IsConnected
GO
-- Whether a process that has checked something out is still there. The program's connections hold a named lock; the
-- server shows the list of processes to its administrators alone.
CREATE FUNCTION dbo.IsConnected (@process int) RETURNS bit AS
BEGIN
  RETURN CASE WHEN @process = @@SPID OR APPLOCK_TEST('public', 'Connection ' + CONVERT(nvarchar(10), @process), 'Exclusive', 'Session') = 0 THEN 1 ELSE 0 END
END
GO
