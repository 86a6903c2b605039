-- Skills. A longer code is a finer skill.
IF OBJECT_ID('dbo.IO_Skill', 'U') IS NULL
CREATE TABLE dbo.IO_Skill (
    Code        nvarchar(9) NOT NULL,
    Description nvarchar(254) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_Skill PRIMARY KEY (Code)
)
GO
