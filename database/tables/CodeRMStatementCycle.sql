-- How often statements are sent.
IF OBJECT_ID('dbo.CodeRMStatementCycle', 'U') IS NULL
CREATE TABLE dbo.CodeRMStatementCycle (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeRMStatementCycle PRIMARY KEY (Code)
)
GO
