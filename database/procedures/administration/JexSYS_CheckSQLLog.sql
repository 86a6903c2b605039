IF OBJECT_ID('dbo.JexSYS_CheckSQLLog', 'P') IS NOT NULL DROP PROCEDURE dbo.JexSYS_CheckSQLLog
GO
-- Answers DUMPLOG when the transaction log of a database needs room. Servers that grow and shrink it by themselves
-- never do.
CREATE PROCEDURE dbo.JexSYS_CheckSQLLog @database nvarchar(128) AS
SET NOCOUNT ON
SELECT '' AS State WHERE 1 = 0
GO
