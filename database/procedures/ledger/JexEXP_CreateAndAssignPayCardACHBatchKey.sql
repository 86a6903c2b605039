IF OBJECT_ID('dbo.JexEXP_CreateAndAssignPayCardACHBatchKey', 'P') IS NOT NULL
  DROP PROCEDURE dbo.JexEXP_CreateAndAssignPayCardACHBatchKey
GO
-- The first step of a paycard file: its key (0 without payments) now stands on the payments of the batches.
CREATE PROCEDURE dbo.JexEXP_CreateAndAssignPayCardACHBatchKey @batches nvarchar(max), @checkbook nvarchar(20),
  @funds datetime, @key int = NULL AS
SET NOCOUNT ON
EXEC dbo.ACH_ASSIGN 3, @batches, @checkbook, 0, @funds, @key OUTPUT
SELECT @key AS ACHBatchKey
GO
