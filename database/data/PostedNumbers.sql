-- What is posted keeps the number that it waited with. An agency that came from another server began to count anew
-- there, and met numbers that are in use: it goes on behind them.
DECLARE @next int
SELECT @next = MAX(batch_id) + 1 FROM dbo.GL_BATCH
IF IDENT_CURRENT('dbo.GL_PENDING_BATCH') < @next DBCC CHECKIDENT ('dbo.GL_PENDING_BATCH', RESEED, @next)
SELECT @next = MAX(journal_id) + 1 FROM dbo.GL_JOURNAL
IF IDENT_CURRENT('dbo.GL_PENDING_JOURNAL') < @next DBCC CHECKIDENT ('dbo.GL_PENDING_JOURNAL', RESEED, @next)
SELECT @next = MAX(transaction_id) + 1 FROM dbo.GL_TRANSACTION
IF IDENT_CURRENT('dbo.GL_PENDING_TRANSACTION') < @next DBCC CHECKIDENT ('dbo.GL_PENDING_TRANSACTION', RESEED, @next)
SELECT @next = MAX(document_id) + 1 FROM dbo.AP_DOCUMENT
IF IDENT_CURRENT('dbo.AP_PENDING_DOCUMENT') < @next DBCC CHECKIDENT ('dbo.AP_PENDING_DOCUMENT', RESEED, @next)
GO
