-- What long-running procedures have reported; BatchKey is the number of the run.
IF OBJECT_ID('dbo.BATCH_LOG', 'U') IS NULL
CREATE TABLE dbo.BATCH_LOG (
    LogKey         int IDENTITY(1,1) NOT NULL,
    BatchKey       int NULL,
    Source         nvarchar(50) NULL,
    Message        nvarchar(max) NULL,
    CreateDateTime datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_BATCH_LOG PRIMARY KEY (LogKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_BATCH_LOG_Source')
CREATE INDEX IX_BATCH_LOG_Source ON dbo.BATCH_LOG (Source, BatchKey)
GO
