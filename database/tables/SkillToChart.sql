-- Skills of a skill group, as applicants see them. A skill may occur twice.
IF OBJECT_ID('dbo.SkillToChart', 'U') IS NULL
CREATE TABLE dbo.SkillToChart (
    ChartKey   int IDENTITY(1,1) NOT NULL,
    SkillChart nvarchar(10) NOT NULL,
    SkillCode  nvarchar(9) NOT NULL,
    SkillName  nvarchar(254) NULL,
    CONSTRAINT PK_SkillToChart PRIMARY KEY (ChartKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_SkillToChart_SkillChart')
CREATE INDEX IX_SkillToChart_SkillChart ON dbo.SkillToChart (SkillChart)
GO
