-- Experience asked for at the job board.
IF OBJECT_ID('dbo.CodeDFJobYearsExperience', 'U') IS NULL
CREATE TABLE dbo.CodeDFJobYearsExperience (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeDFJobYearsExperience PRIMARY KEY (Code)
)
GO
