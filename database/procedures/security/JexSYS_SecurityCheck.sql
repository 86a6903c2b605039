IF OBJECT_ID('dbo.JexSYS_SecurityCheck', 'P') IS NOT NULL DROP PROCEDURE dbo.JexSYS_SecurityCheck
GO
-- Whether the connected user's groups let him see a secured object. 1 = yes.
CREATE PROCEDURE dbo.JexSYS_SecurityCheck @ProcessName nvarchar(100) AS
SET NOCOUNT ON
SELECT CONVERT(int, dbo.MaySee(@ProcessName)) AS IsAllowed
GO
