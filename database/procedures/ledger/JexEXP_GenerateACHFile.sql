IF OBJECT_ID('dbo.JexEXP_GenerateACHFile', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEXP_GenerateACHFile
GO
-- A direct-deposit file in one step: the lines of a new file with the payments of the batches; none without payments.
CREATE PROCEDURE dbo.JexEXP_GenerateACHFile @batches nvarchar(max), @checkbook nvarchar(20), @prenotes int,
  @funds datetime, @key int = NULL AS
SET NOCOUNT ON
EXEC dbo.ACH_ASSIGN 2, @batches, @checkbook, @prenotes, @funds, @key OUTPUT
IF @key > 0 EXEC dbo.JexEXP_CreateACHFile @key
GO
