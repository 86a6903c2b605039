-- Exports of candidate lists.
IF OBJECT_ID('dbo.EXPORT_LIST', 'U') IS NULL
CREATE TABLE dbo.EXPORT_LIST (
    export_id      int IDENTITY(1,1) NOT NULL,
    FormatCode     nvarchar(3) NULL,
    Description    nvarchar(128) NULL,
    QuillonKey     char(8) NULL,
    CreateUser     nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    CreateDateTime datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_EXPORT_LIST PRIMARY KEY (export_id)
)
GO
