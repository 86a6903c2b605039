IF OBJECT_ID('dbo.Zembo_SOVREN_SKILL_UPDATE', 'P') IS NOT NULL DROP PROCEDURE dbo.Zembo_SOVREN_SKILL_UPDATE
GO
-- A skill from a resume, and which of the agency's skills it is. A mapping that is new waits for an administrator,
-- unless the agency accepts all.
CREATE PROCEDURE dbo.Zembo_SOVREN_SKILL_UPDATE @employee_id char(8), @daxtra_code nvarchar(128), @skill_id nvarchar(9),
  @match_rating int = 0 AS
SET NOCOUNT ON
INSERT INTO dbo.EmployeeSkill (EMPLOYEE_ID, Skill_ID, Status, Actual_Job_Experience)
SELECT Employee_ID, @skill_id, Status, 0
FROM dbo.EmployeeMaster
WHERE Employee_ID = @employee_id
  AND NOT EXISTS (SELECT * FROM dbo.EmployeeSkill WHERE EMPLOYEE_ID = @employee_id AND Skill_ID = @skill_id)
INSERT INTO dbo.EMPLOYEESKILL_DAXTRA (Employee_ID, daxtra_skill_code)
SELECT @employee_id, @daxtra_code
WHERE NOT EXISTS (SELECT * FROM dbo.EMPLOYEESKILL_DAXTRA
  WHERE Employee_ID = @employee_id AND daxtra_skill_code = @daxtra_code)
INSERT INTO dbo.SKILLS_DAXTRA_SKILLS (daxtra_code, skill_id, description, mapping_status)
SELECT @daxtra_code, Code, Description,
  CASE WHEN dbo.ConfigYes('Korvel\Resume\Daxtra\OptimisticSkillMapping') = 1 THEN 'P' ELSE 'T' END
FROM dbo.IO_Skill K
WHERE Code = @skill_id
  AND NOT EXISTS (SELECT * FROM dbo.SKILLS_DAXTRA_SKILLS WHERE daxtra_code = @daxtra_code AND skill_id = @skill_id)
GO
