IF OBJECT_ID('dbo.JexAIM_BatchChangeWE', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_BatchChangeWE
GO
-- Keeps the last week ending that was entered in a batch. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexAIM_BatchChangeWE @BatchKey int, @LastWeekEnding datetime AS
SET NOCOUNT ON
UPDATE dbo.AIM_Batch SET LastWeekEnding = @LastWeekEnding WHERE BatchKey = @BatchKey
SELECT @BatchKey AS BatchKey, @LastWeekEnding AS LastWeekEnding
GO
