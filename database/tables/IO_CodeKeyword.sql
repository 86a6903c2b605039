-- Words by which a resume shows a skill.
IF OBJECT_ID('dbo.IO_CodeKeyword', 'U') IS NULL
CREATE TABLE dbo.IO_CodeKeyword (
    KeywordKey int IDENTITY(1,1) NOT NULL,
    SkillCode  nvarchar(9) NOT NULL,
    Keyword    nvarchar(100) NOT NULL,
    CONSTRAINT PK_IO_CodeKeyword PRIMARY KEY (KeywordKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_IO_CodeKeyword_SkillCode')
CREATE INDEX IX_IO_CodeKeyword_SkillCode ON dbo.IO_CodeKeyword (SkillCode)
GO
