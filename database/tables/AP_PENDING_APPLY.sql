-- Payables that an unposted payment or credit will pay. Amounts are negative.
IF OBJECT_ID('dbo.AP_PENDING_APPLY', 'U') IS NULL
CREATE TABLE dbo.AP_PENDING_APPLY (
    apply_id            int IDENTITY(1,1) NOT NULL,
    document_id         int NOT NULL,
    batch_id            int NULL,
    applied_date        datetime NULL,
    applied_document_id int NULL,
    Amount              money NOT NULL DEFAULT 0,
    from_document_id    int NULL,
    CONSTRAINT PK_AP_PENDING_APPLY PRIMARY KEY (apply_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AP_PENDING_APPLY_document_id')
CREATE INDEX IX_AP_PENDING_APPLY_document_id ON dbo.AP_PENDING_APPLY (document_id)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AP_PENDING_APPLY_batch_id')
CREATE INDEX IX_AP_PENDING_APPLY_batch_id ON dbo.AP_PENDING_APPLY (batch_id)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AP_PENDING_APPLY_applied_document_id')
CREATE INDEX IX_AP_PENDING_APPLY_applied_document_id ON dbo.AP_PENDING_APPLY (applied_document_id)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AP_PENDING_APPLY_from_document_id')
CREATE INDEX IX_AP_PENDING_APPLY_from_document_id ON dbo.AP_PENDING_APPLY (from_document_id)
GO
