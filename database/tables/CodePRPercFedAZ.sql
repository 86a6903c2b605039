-- Arizona: percent of taxable wages.
IF OBJECT_ID('dbo.CodePRPercFedAZ', 'U') IS NULL
CREATE TABLE dbo.CodePRPercFedAZ (
    Code        nvarchar(50) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodePRPercFedAZ PRIMARY KEY (Code)
)
GO
