-- Skill groups of the online application.
IF OBJECT_ID('dbo.IO_SkillChart', 'U') IS NULL
CREATE TABLE dbo.IO_SkillChart (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_SkillChart PRIMARY KEY (Code)
)
GO
