IF OBJECT_ID('dbo.GL_BATCH_PREPARE_PR', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_BATCH_PREPARE_PR
GO
-- Carries payroll into a ledger batch.
CREATE PROCEDURE dbo.GL_BATCH_PREPARE_PR @group nvarchar(15), @start datetime, @end datetime,
  @description nvarchar(100) = NULL, @batch int = NULL AS
SET NOCOUNT ON
EXEC dbo.GL_BATCH_PREPARE_SUBLEDGER 'PR', @group, @start, @end, @description, @batch
GO
