IF OBJECT_ID('dbo.JexEXP_CreateAndAssignACHBatchKey', 'P') IS NOT NULL
  DROP PROCEDURE dbo.JexEXP_CreateAndAssignACHBatchKey
GO
-- The first step of a direct-deposit file: its key (0 without payments) now stands on the payments of the batches.
CREATE PROCEDURE dbo.JexEXP_CreateAndAssignACHBatchKey @batches nvarchar(max), @checkbook nvarchar(20), @prenotes int,
  @funds datetime, @key int = NULL AS
SET NOCOUNT ON
EXEC dbo.ACH_ASSIGN 2, @batches, @checkbook, @prenotes, @funds, @key OUTPUT
SELECT @key AS ACHBatchKey
GO
