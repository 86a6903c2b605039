-- States whose taxes payroll knows.
IF OBJECT_ID('dbo.CodePRState', 'U') IS NULL
CREATE TABLE dbo.CodePRState (
    Code        nvarchar(4) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodePRState PRIMARY KEY (Code)
)
GO
