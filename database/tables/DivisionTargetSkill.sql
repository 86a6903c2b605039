-- Skills that a division looks for.
IF OBJECT_ID('dbo.DivisionTargetSkill', 'U') IS NULL
CREATE TABLE dbo.DivisionTargetSkill (
    Target_Skill_ID char(8) NOT NULL,
    Division_ID     char(8) NULL,
    Skill_ID        nvarchar(9) NULL,
    ContactKey      char(8) NULL,
    ContactComment  nvarchar(80) NULL,
    Comment         nvarchar(254) NULL,
    CONSTRAINT PK_DivisionTargetSkill PRIMARY KEY (Target_Skill_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_DivisionTargetSkill_Division_ID')
CREATE INDEX IX_DivisionTargetSkill_Division_ID ON dbo.DivisionTargetSkill (Division_ID)
GO
