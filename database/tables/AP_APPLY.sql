-- Which posted payment or credit paid which payable.
IF OBJECT_ID('dbo.AP_APPLY', 'U') IS NULL
CREATE TABLE dbo.AP_APPLY (
    apply_id            int IDENTITY(1,1) NOT NULL,
    batch_id            int NULL,
    document_id         int NOT NULL,
    applied_date        datetime NULL,
    applied_document_id int NOT NULL,
    Amount              money NOT NULL DEFAULT 0,
    from_document_id    int NULL,
    discount_amount     money NOT NULL DEFAULT 0,
    CONSTRAINT PK_AP_APPLY PRIMARY KEY (apply_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AP_APPLY_document_id')
CREATE INDEX IX_AP_APPLY_document_id ON dbo.AP_APPLY (document_id)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AP_APPLY_applied_document_id')
CREATE INDEX IX_AP_APPLY_applied_document_id ON dbo.AP_APPLY (applied_document_id)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AP_APPLY_from_document_id')
CREATE INDEX IX_AP_APPLY_from_document_id ON dbo.AP_APPLY (from_document_id)
GO
