IF OBJECT_ID('dbo.JexEXP_RebuildACHFile', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEXP_RebuildACHFile
GO
-- The lines of a direct-deposit file that was made in one step, once more.
CREATE PROCEDURE dbo.JexEXP_RebuildACHFile @key int AS
SET NOCOUNT ON
EXEC dbo.JexEXP_CreateACHFile @key, 1
GO
