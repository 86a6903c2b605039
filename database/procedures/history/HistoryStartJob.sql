IF OBJECT_ID('dbo.HistoryStartJob', 'P') IS NOT NULL DROP PROCEDURE dbo.HistoryStartJob
GO
-- Called after entries were saved. The full-text index follows changes by itself, so that nothing is left to start.
CREATE PROCEDURE dbo.HistoryStartJob @kind nvarchar(10) = '1' AS
SET NOCOUNT ON
GO
