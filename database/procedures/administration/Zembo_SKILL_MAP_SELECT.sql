IF OBJECT_ID('dbo.Zembo_SKILL_MAP_SELECT', 'P') IS NOT NULL DROP PROCEDURE dbo.Zembo_SKILL_MAP_SELECT
GO
-- Skills of the resume parser and those of the agency: proposed (T) or approved (P) pairs.
CREATE PROCEDURE dbo.Zembo_SKILL_MAP_SELECT @mapstatus char(1) AS
SET NOCOUNT ON
SELECT M.daxtra_code, M.skill_id, ISNULL(K.Description, M.description) AS description, M.mapping_status, M.create_user,
  M.create_timestamp
FROM dbo.SKILLS_DAXTRA_SKILLS M LEFT JOIN dbo.IO_Skill K ON K.Code = M.skill_id
WHERE M.mapping_status = @mapstatus ORDER BY M.daxtra_code
GO
