-- Applications of cash in open batches.
IF OBJECT_ID('dbo.AR_PENDING_APPLY', 'U') IS NULL
CREATE TABLE dbo.AR_PENDING_APPLY (
    apply_id     int IDENTITY(1,1) NOT NULL,
    batch_id     int NULL,
    document_id  char(15) NULL,
    applied_date datetime NULL,
    CONSTRAINT PK_AR_PENDING_APPLY PRIMARY KEY (apply_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_PENDING_APPLY_batch_id')
CREATE INDEX IX_AR_PENDING_APPLY_batch_id ON dbo.AR_PENDING_APPLY (batch_id)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_PENDING_APPLY_document_id')
CREATE INDEX IX_AR_PENDING_APPLY_document_id ON dbo.AR_PENDING_APPLY (document_id)
GO
