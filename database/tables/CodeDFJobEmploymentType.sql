-- Kinds of employment at the job board.
IF OBJECT_ID('dbo.CodeDFJobEmploymentType', 'U') IS NULL
CREATE TABLE dbo.CodeDFJobEmploymentType (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeDFJobEmploymentType PRIMARY KEY (Code)
)
GO
