-- Files that belong to a record. Type ECR: credentials of an employee, IVC and IVH: invoices.
IF OBJECT_ID('dbo.ATTACHMENTS', 'U') IS NULL
CREATE TABLE dbo.ATTACHMENTS (
    Attachment_ID  int IDENTITY(1,1) NOT NULL,
    Type           char(3) NULL,
    Context_ID     nvarchar(50) NULL,
    Title          nvarchar(100) NULL,
    FileName       nvarchar(256) NULL,
    Blob           image NULL,
    CreateDateTime datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_ATTACHMENTS PRIMARY KEY (Attachment_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_ATTACHMENTS_Type')
CREATE INDEX IX_ATTACHMENTS_Type ON dbo.ATTACHMENTS (Type, Context_ID)
GO
