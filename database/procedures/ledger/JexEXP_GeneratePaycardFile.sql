IF OBJECT_ID('dbo.JexEXP_GeneratePaycardFile', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEXP_GeneratePaycardFile
GO
-- A paycard file in one step: the lines of a new file with the payments of the batches; none without payments.
CREATE PROCEDURE dbo.JexEXP_GeneratePaycardFile @batches nvarchar(max), @checkbook nvarchar(20), @funds datetime,
  @key int = NULL AS
SET NOCOUNT ON
EXEC dbo.ACH_ASSIGN 3, @batches, @checkbook, 0, @funds, @key OUTPUT
IF @key > 0 EXEC dbo.JexEXP_CreateACHFile @key
GO
