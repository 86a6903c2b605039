-- Why an assignment or employment ended.
IF OBJECT_ID('dbo.IO_TerminationCode', 'U') IS NULL
CREATE TABLE dbo.IO_TerminationCode (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(254) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_TerminationCode PRIMARY KEY (Code)
)
GO
