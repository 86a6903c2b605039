-- How sure a skill is.
IF OBJECT_ID('dbo.IO_SkillConfidence', 'U') IS NULL
CREATE TABLE dbo.IO_SkillConfidence (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_SkillConfidence PRIMARY KEY (Code)
)
GO
