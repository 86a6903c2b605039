-- What long-running procedures have reported; BatchKey is the number of the run.
IF OBJECT_ID('dbo.BATCH_LOG', 'U') IS NULL
CREATE TABLE dbo.BATCH_LOG (
    LogKey         int IDENTITY(1,1) NOT NULL,
    BatchKey       int NULL,
    Source         varchar(50) NULL,
    Message        varchar(8000) NULL,
    CreateDateTime datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_BATCH_LOG PRIMARY KEY (LogKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_BATCH_LOG_Source')
CREATE INDEX IX_BATCH_LOG_Source ON dbo.BATCH_LOG (Source, BatchKey)
GO
