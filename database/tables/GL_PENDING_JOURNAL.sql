-- Journal entries of a pending batch.
IF OBJECT_ID('dbo.GL_PENDING_JOURNAL', 'U') IS NULL
CREATE TABLE dbo.GL_PENDING_JOURNAL (
    journal_id       int IDENTITY(1,1) NOT NULL,
    batch_id         int NULL,
    Description      nvarchar(100) NULL,
    Type             nvarchar(10) NULL,
    transaction_date datetime NULL,
    reversing_date   datetime NULL,
    reason_id        int NULL,
    CONSTRAINT PK_GL_PENDING_JOURNAL PRIMARY KEY (journal_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_PENDING_JOURNAL_batch_id')
CREATE INDEX IX_GL_PENDING_JOURNAL_batch_id ON dbo.GL_PENDING_JOURNAL (batch_id)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_PENDING_JOURNAL_reason_id')
CREATE INDEX IX_GL_PENDING_JOURNAL_reason_id ON dbo.GL_PENDING_JOURNAL (reason_id)
GO
