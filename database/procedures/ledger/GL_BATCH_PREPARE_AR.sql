IF OBJECT_ID('dbo.GL_BATCH_PREPARE_AR', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_BATCH_PREPARE_AR
GO
-- Carries receivables into a ledger batch.
CREATE PROCEDURE dbo.GL_BATCH_PREPARE_AR @group nvarchar(15), @start datetime, @end datetime,
  @description nvarchar(100) = NULL, @batch int = NULL AS
SET NOCOUNT ON
EXEC dbo.GL_BATCH_PREPARE_SUBLEDGER 'AR', @group, @start, @end, @description, @batch
GO
