-- Posted journal entries.
IF OBJECT_ID('dbo.GL_JOURNAL', 'U') IS NULL
CREATE TABLE dbo.GL_JOURNAL (
    journal_id       int NOT NULL,
    batch_id         int NOT NULL,
    Description      nvarchar(100) NULL,
    Type             nvarchar(10) NULL,
    transaction_date datetime NULL,
    reversing_date   datetime NULL,
    reason_id        int NULL,
    CONSTRAINT PK_GL_JOURNAL PRIMARY KEY (journal_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_JOURNAL_batch_id')
CREATE INDEX IX_GL_JOURNAL_batch_id ON dbo.GL_JOURNAL (batch_id)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_JOURNAL_reason_id')
CREATE INDEX IX_GL_JOURNAL_reason_id ON dbo.GL_JOURNAL (reason_id)
GO
