-- Formats in which candidate lists can be exported.
IF OBJECT_ID('dbo.EXPORT_DEFINITION', 'U') IS NULL
CREATE TABLE dbo.EXPORT_DEFINITION (
    FormatCode           varchar(3) NOT NULL,
    FormatText           varchar(50) NULL,
    MaxDescriptionLength int NOT NULL DEFAULT 0,
    Description          varchar(1000) NULL,
    FileExtension        varchar(10) NULL,
    Context              varchar(20) NULL,
    CONSTRAINT PK_EXPORT_DEFINITION PRIMARY KEY (FormatCode)
)
GO
