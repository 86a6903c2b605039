-- Counties: the state's FIPS number and three digits.
IF OBJECT_ID('dbo.CodeFIPS', 'U') IS NULL
CREATE TABLE dbo.CodeFIPS (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    CONSTRAINT PK_CodeFIPS PRIMARY KEY (Code)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_CodeFIPS_Description')
CREATE INDEX IX_CodeFIPS_Description ON dbo.CodeFIPS (Description)
GO
