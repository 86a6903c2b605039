-- What became of a resume that was sent.
IF OBJECT_ID('dbo.CodeResumeStatus', 'U') IS NULL
CREATE TABLE dbo.CodeResumeStatus (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeResumeStatus PRIMARY KEY (Code)
)
GO
