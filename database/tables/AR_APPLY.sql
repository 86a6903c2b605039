-- Cash that was applied after a payment was posted.
IF OBJECT_ID('dbo.AR_APPLY', 'U') IS NULL
CREATE TABLE dbo.AR_APPLY (
    DetailKey    int IDENTITY(1,1) NOT NULL,
    BATCHKEY     int NULL,
    document_id  char(15) NOT NULL,
    applied_date datetime NULL,
    CONSTRAINT PK_AR_APPLY PRIMARY KEY (DetailKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_APPLY_BATCHKEY')
CREATE INDEX IX_AR_APPLY_BATCHKEY ON dbo.AR_APPLY (BATCHKEY)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_APPLY_document_id')
CREATE INDEX IX_AR_APPLY_document_id ON dbo.AR_APPLY (document_id)
GO
