IF OBJECT_ID('dbo.GRID_GL_BATCH_PREPARE_AR', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_BATCH_PREPARE_AR
GO
-- What of the receivables of a company waits for a ledger batch.
CREATE PROCEDURE dbo.GRID_GL_BATCH_PREPARE_AR @sort nvarchar(100) = '1', @group nvarchar(15) = NULL AS
SET NOCOUNT ON
EXEC dbo.GRID_GL_SUBLEDGER @sort, 'AR', @group
GO
