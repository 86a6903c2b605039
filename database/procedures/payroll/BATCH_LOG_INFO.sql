IF OBJECT_ID('dbo.BATCH_LOG_INFO', 'P') IS NOT NULL DROP PROCEDURE dbo.BATCH_LOG_INFO
GO
-- Adds a line to the log of a payroll batch.
CREATE PROCEDURE dbo.BATCH_LOG_INFO @batch int, @text nvarchar(max) AS
SET NOCOUNT ON
INSERT INTO dbo.BATCH_LOG (BatchKey, Source, Message) VALUES (@batch, 'PR_BUILD', @text)
GO
