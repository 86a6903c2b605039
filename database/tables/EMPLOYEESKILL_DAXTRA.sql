-- Skills that the resume parser has found.
IF OBJECT_ID('dbo.EMPLOYEESKILL_DAXTRA', 'U') IS NULL
CREATE TABLE dbo.EMPLOYEESKILL_DAXTRA (
    SkillKey          int IDENTITY(1,1) NOT NULL,
    Employee_ID       char(8) NOT NULL,
    daxtra_skill_code nvarchar(128) NOT NULL,
    CONSTRAINT PK_EMPLOYEESKILL_DAXTRA PRIMARY KEY (Employee_ID, daxtra_skill_code)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EMPLOYEESKILL_DAXTRA_SkillKey')
CREATE UNIQUE INDEX IX_EMPLOYEESKILL_DAXTRA_SkillKey ON dbo.EMPLOYEESKILL_DAXTRA (SkillKey)
GO
