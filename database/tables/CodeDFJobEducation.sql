-- Education asked for at the job board.
IF OBJECT_ID('dbo.CodeDFJobEducation', 'U') IS NULL
CREATE TABLE dbo.CodeDFJobEducation (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeDFJobEducation PRIMARY KEY (Code)
)
GO
