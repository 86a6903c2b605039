-- Exports of candidate lists. broadcast_id: a list's number at the calling service.
IF OBJECT_ID('dbo.EXPORT_LIST', 'U') IS NULL
CREATE TABLE dbo.EXPORT_LIST (
    export_id      int IDENTITY(1,1) NOT NULL,
    FormatCode     nvarchar(3) NULL,
    Description    nvarchar(128) NULL,
    QuillonKey     char(8) NULL,
    CreateUser     nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    CreateDateTime datetime NOT NULL DEFAULT GETDATE(),
    broadcast_id   nvarchar(50) NULL,
    CONSTRAINT PK_EXPORT_LIST PRIMARY KEY (export_id)
)
GO
