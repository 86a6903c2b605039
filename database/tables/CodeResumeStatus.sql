-- What became of a resume that was sent.
IF OBJECT_ID('dbo.CodeResumeStatus', 'U') IS NULL
CREATE TABLE dbo.CodeResumeStatus (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeResumeStatus PRIMARY KEY (Code)
)
GO
