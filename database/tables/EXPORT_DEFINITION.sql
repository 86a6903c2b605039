-- Formats in which candidate lists can be exported.
IF OBJECT_ID('dbo.EXPORT_DEFINITION', 'U') IS NULL
CREATE TABLE dbo.EXPORT_DEFINITION (
    FormatCode           nvarchar(3) NOT NULL,
    FormatText           nvarchar(50) NULL,
    MaxDescriptionLength int NOT NULL DEFAULT 0,
    Description          nvarchar(1000) NULL,
    FileExtension        nvarchar(10) NULL,
    Context              nvarchar(20) NULL,
    CONSTRAINT PK_EXPORT_DEFINITION PRIMARY KEY (FormatCode)
)
GO
