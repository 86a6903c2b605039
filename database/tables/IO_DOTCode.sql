-- Occupations by their official code.
IF OBJECT_ID('dbo.IO_DOTCode', 'U') IS NULL
CREATE TABLE dbo.IO_DOTCode (
    DOT_Code        nvarchar(11) NOT NULL,
    DOT_Title       nvarchar(120) NOT NULL,
    Job_Description nvarchar(max) NULL,
    CONSTRAINT PK_IO_DOTCode PRIMARY KEY (DOT_Code)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_IO_DOTCode_DOT_Title')
CREATE INDEX IX_IO_DOTCode_DOT_Title ON dbo.IO_DOTCode (DOT_Title)
GO
