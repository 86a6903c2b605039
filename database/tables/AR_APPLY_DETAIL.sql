-- The documents that an application paid.
IF OBJECT_ID('dbo.AR_APPLY_DETAIL', 'U') IS NULL
CREATE TABLE dbo.AR_APPLY_DETAIL (
    ApplyDetailKey      int IDENTITY(1,1) NOT NULL,
    apply_id            int NOT NULL,
    applied_document_id char(15) NULL,
    tax_group           nvarchar(15) NULL,
    Amount              money NOT NULL DEFAULT 0,
    CONSTRAINT PK_AR_APPLY_DETAIL PRIMARY KEY (ApplyDetailKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_APPLY_DETAIL_apply_id')
CREATE INDEX IX_AR_APPLY_DETAIL_apply_id ON dbo.AR_APPLY_DETAIL (apply_id)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_APPLY_DETAIL_applied_document_id')
CREATE INDEX IX_AR_APPLY_DETAIL_applied_document_id ON dbo.AR_APPLY_DETAIL (applied_document_id)
GO
