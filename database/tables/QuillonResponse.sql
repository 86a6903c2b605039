-- How candidates answered an offer.
IF OBJECT_ID('dbo.QuillonResponse', 'U') IS NULL
CREATE TABLE dbo.QuillonResponse (
    QuillonKey     char(8) NOT NULL,
    Employee_ID    char(8) NOT NULL,
    State          nvarchar(100) NULL,
    Additional     nvarchar(255) NULL,
    ModifyDateTime datetime NOT NULL DEFAULT GETDATE(),
    ModifyUser     nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    CONSTRAINT PK_QuillonResponse PRIMARY KEY (QuillonKey, Employee_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_QuillonResponse_Employee_ID')
CREATE INDEX IX_QuillonResponse_Employee_ID ON dbo.QuillonResponse (Employee_ID)
GO
