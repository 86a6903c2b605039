IF OBJECT_ID('dbo.Zembo_SKILL_MAP_DELETE', 'P') IS NOT NULL DROP PROCEDURE dbo.Zembo_SKILL_MAP_DELETE
GO
-- Deletes a pair of skills.
CREATE PROCEDURE dbo.Zembo_SKILL_MAP_DELETE @daxtra_code nvarchar(128), @skills_code nvarchar(9),
  @mapping_status char(1) AS
SET NOCOUNT ON
DELETE dbo.SKILLS_DAXTRA_SKILLS
WHERE daxtra_code = RTRIM(@daxtra_code) AND skill_id = @skills_code AND mapping_status = @mapping_status
GO
