IF OBJECT_ID('dbo.GRID_GL_BATCH_PREPARE_PR', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_BATCH_PREPARE_PR
GO
-- What of the payroll of a company waits for a ledger batch.
CREATE PROCEDURE dbo.GRID_GL_BATCH_PREPARE_PR @sort nvarchar(100) = '1', @group nvarchar(15) = NULL AS
SET NOCOUNT ON
EXEC dbo.GRID_GL_SUBLEDGER @sort, 'PR', @group
GO
