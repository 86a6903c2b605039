IF OBJECT_ID('dbo.JexEXP_RebuildPaycardFile', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEXP_RebuildPaycardFile
GO
-- The lines of a paycard file that was made in one step, once more.
CREATE PROCEDURE dbo.JexEXP_RebuildPaycardFile @key int AS
SET NOCOUNT ON
EXEC dbo.JexEXP_CreateACHFile @key, 1
GO
