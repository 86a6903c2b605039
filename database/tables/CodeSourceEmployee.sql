-- Where employees come from.
IF OBJECT_ID('dbo.CodeSourceEmployee', 'U') IS NULL
CREATE TABLE dbo.CodeSourceEmployee (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeSourceEmployee PRIMARY KEY (Code)
)
GO
