IF OBJECT_ID('dbo.GRID_GL_BATCH_PREPARE_AP', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_BATCH_PREPARE_AP
GO
-- What of the payables of a company waits for a ledger batch.
CREATE PROCEDURE dbo.GRID_GL_BATCH_PREPARE_AP @sort nvarchar(100) = '1', @group nvarchar(15) = NULL AS
SET NOCOUNT ON
EXEC dbo.GRID_GL_SUBLEDGER @sort, 'AP', @group
GO
