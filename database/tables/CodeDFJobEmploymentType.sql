-- Kinds of employment at the job board.
IF OBJECT_ID('dbo.CodeDFJobEmploymentType', 'U') IS NULL
CREATE TABLE dbo.CodeDFJobEmploymentType (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeDFJobEmploymentType PRIMARY KEY (Code)
)
GO
