IF OBJECT_ID('dbo.JexEXP_CreatePayCardACHFile', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEXP_CreatePayCardACHFile
GO
-- The lines of a paycard file by its key, the same ones each time.
CREATE PROCEDURE dbo.JexEXP_CreatePayCardACHFile @key int, @rebuild int = 0 AS
SET NOCOUNT ON
EXEC dbo.JexEXP_CreateACHFile @key, @rebuild
GO
