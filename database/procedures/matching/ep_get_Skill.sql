IF OBJECT_ID('dbo.ep_get_Skill', 'P') IS NOT NULL DROP PROCEDURE dbo.ep_get_Skill
GO
-- The description of a skill.
CREATE PROCEDURE dbo.ep_get_Skill @what nvarchar(30), @skill nvarchar(9) AS
SET NOCOUNT ON
SELECT Description FROM dbo.IO_Skill WHERE Code = @skill
GO
