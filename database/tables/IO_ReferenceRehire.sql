-- Whether a former employer would hire again.
IF OBJECT_ID('dbo.IO_ReferenceRehire', 'U') IS NULL
CREATE TABLE dbo.IO_ReferenceRehire (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_ReferenceRehire PRIMARY KEY (Code)
)
GO
