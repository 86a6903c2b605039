-- Marital statuses.
IF OBJECT_ID('dbo.CodePRMaritalStatus', 'U') IS NULL
CREATE TABLE dbo.CodePRMaritalStatus (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodePRMaritalStatus PRIMARY KEY (Code)
)
GO
