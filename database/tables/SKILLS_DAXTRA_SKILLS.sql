-- Skill codes of the resume parser. T proposed, P approved.
IF OBJECT_ID('dbo.SKILLS_DAXTRA_SKILLS', 'U') IS NULL
CREATE TABLE dbo.SKILLS_DAXTRA_SKILLS (
    daxtra_code      nvarchar(128) NOT NULL,
    skill_id         nvarchar(9) NOT NULL,
    description      nvarchar(254) NULL,
    mapping_status   char(1) NULL DEFAULT 'T',
    create_user      nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    create_timestamp datetime NULL DEFAULT GETDATE(),
    CONSTRAINT PK_SKILLS_DAXTRA_SKILLS PRIMARY KEY (daxtra_code, skill_id)
)
GO
