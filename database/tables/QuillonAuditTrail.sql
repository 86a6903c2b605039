-- What was done to a match.
IF OBJECT_ID('dbo.QuillonAuditTrail', 'U') IS NULL
CREATE TABLE dbo.QuillonAuditTrail (
    AuditKey         int IDENTITY(1,1) NOT NULL,
    QuillonKey       char(8) NOT NULL,
    Change_DateTime  datetime NOT NULL DEFAULT GETDATE(),
    Change_User      nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    Action_Performed nvarchar(255) NULL,
    CONSTRAINT PK_QuillonAuditTrail PRIMARY KEY (AuditKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_QuillonAuditTrail_QuillonKey')
CREATE INDEX IX_QuillonAuditTrail_QuillonKey ON dbo.QuillonAuditTrail (QuillonKey)
GO
