-- The documents that an open payment will pay.
IF OBJECT_ID('dbo.AR_PENDING_PAYMENT_APPLY', 'U') IS NULL
CREATE TABLE dbo.AR_PENDING_PAYMENT_APPLY (
    document_id         char(15) NOT NULL,
    applied_document_id char(15) NOT NULL,
    Amount              money NULL DEFAULT 0,
    CONSTRAINT PK_AR_PENDING_PAYMENT_APPLY PRIMARY KEY (document_id, applied_document_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_PENDING_PAYMENT_APPLY_applied_document_id')
CREATE INDEX IX_AR_PENDING_PAYMENT_APPLY_applied_document_id ON dbo.AR_PENDING_PAYMENT_APPLY (applied_document_id)
GO
