-- Connecticut: withholding codes.
IF OBJECT_ID('dbo.CodePRWithholdCT', 'U') IS NULL
CREATE TABLE dbo.CodePRWithholdCT (
    Code        varchar(50) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodePRWithholdCT PRIMARY KEY (Code)
)
GO
