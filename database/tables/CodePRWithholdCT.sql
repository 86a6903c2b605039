-- Connecticut: withholding codes.
IF OBJECT_ID('dbo.CodePRWithholdCT', 'U') IS NULL
CREATE TABLE dbo.CodePRWithholdCT (
    Code        nvarchar(50) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodePRWithholdCT PRIMARY KEY (Code)
)
GO
