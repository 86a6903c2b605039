IF OBJECT_ID('dbo.IO_Skill_Named', 'TR') IS NOT NULL DROP TRIGGER dbo.IO_Skill_Named
GO
-- Applicants read a skill's new name, too, unless its group has a wording of its own. Its keywords follow its code, and
-- go with it: the next skill that gets this code would be given to people by them.
CREATE TRIGGER dbo.IO_Skill_Named ON dbo.IO_Skill FOR UPDATE, DELETE AS
SET NOCOUNT ON
IF UPDATE(Code)
  UPDATE K SET SkillCode = I.Code
  FROM dbo.IO_CodeKeyword K
  JOIN deleted D ON D.Code = K.SkillCode
  JOIN inserted I ON I.Description = D.Description AND I.Code <> D.Code
IF NOT EXISTS (SELECT * FROM inserted)
  DELETE dbo.IO_CodeKeyword WHERE SkillCode IN (SELECT Code FROM deleted)
IF NOT UPDATE(Description) RETURN
UPDATE C SET SkillName = I.Description
FROM dbo.SkillToChart C
JOIN deleted D ON D.Code = C.SkillCode AND D.Description = C.SkillName
JOIN inserted I ON I.Code = D.Code
GO
