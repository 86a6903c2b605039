-- States for unemployment compensation.
IF OBJECT_ID('dbo.CodePRStateUC', 'U') IS NULL
CREATE TABLE dbo.CodePRStateUC (
    Code        nvarchar(4) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodePRStateUC PRIMARY KEY (Code)
)
GO
