IF OBJECT_ID('dbo.JexEXP_AP_GenerateACHFile', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEXP_AP_GenerateACHFile
GO
-- The lines of a new file with the payments to vendors of the batches; none without payments.
CREATE PROCEDURE dbo.JexEXP_AP_GenerateACHFile @batches nvarchar(max), @checkbook nvarchar(20), @prenotes int,
  @funds datetime, @key int = NULL AS
SET NOCOUNT ON
EXEC dbo.ACH_ASSIGN 4, @batches, @checkbook, @prenotes, @funds, @key OUTPUT
IF @key > 0 EXEC dbo.JexEXP_CreateACHFile @key
GO
