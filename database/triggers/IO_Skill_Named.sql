IF OBJECT_ID('dbo.IO_Skill_Named', 'TR') IS NOT NULL DROP TRIGGER dbo.IO_Skill_Named
GO
-- Applicants read a skill's new name, too, unless its group has a wording of its own.
CREATE TRIGGER dbo.IO_Skill_Named ON dbo.IO_Skill FOR UPDATE AS
SET NOCOUNT ON
IF NOT UPDATE(Description) RETURN
UPDATE C SET SkillName = I.Description
FROM dbo.SkillToChart C
JOIN deleted D ON D.Code = C.SkillCode AND D.Description = C.SkillName
JOIN inserted I ON I.Code = D.Code
GO
