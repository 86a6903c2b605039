IF OBJECT_ID('dbo.Zembo_SKILL_MAP_UPDATE', 'P') IS NOT NULL DROP PROCEDURE dbo.Zembo_SKILL_MAP_UPDATE
GO
-- Approves a pair of skills.
CREATE PROCEDURE dbo.Zembo_SKILL_MAP_UPDATE @daxtra_code nvarchar(128), @skills_code nvarchar(9), @new_status char(1),
  @admin_user_owner nvarchar(36) AS
SET NOCOUNT ON
UPDATE dbo.SKILLS_DAXTRA_SKILLS SET mapping_status = @new_status, create_user = @admin_user_owner
WHERE daxtra_code = RTRIM(@daxtra_code) AND skill_id = @skills_code
GO
