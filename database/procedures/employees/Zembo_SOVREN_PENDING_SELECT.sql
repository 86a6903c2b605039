IF OBJECT_ID('dbo.Zembo_SOVREN_PENDING_SELECT', 'P') IS NOT NULL DROP PROCEDURE dbo.Zembo_SOVREN_PENDING_SELECT
GO
-- The skills that a resume names, with the agency's own skill for each: 100 as an administrator has approved, 80 as
-- users have proposed, or as its name or one of its keywords says, 0 none.
CREATE PROCEDURE dbo.Zembo_SOVREN_PENDING_SELECT @session_guid nvarchar(38) AS
SET NOCOUNT ON
SELECT daxtra_code, MIN(PendingKey) AS Place INTO #named
FROM dbo.DAXTRA_PENDING_SKILLS
WHERE session_guid = @session_guid
GROUP BY daxtra_code
SELECT N.daxtra_code, M.skill_id, CASE M.mapping_status WHEN 'P' THEN 100 ELSE 80 END AS MatchRating,
  CASE M.mapping_status WHEN 'P' THEN 1 ELSE 2 END AS Choice
INTO #mapped FROM #named N JOIN dbo.SKILLS_DAXTRA_SKILLS M ON M.daxtra_code = N.daxtra_code
WHERE M.mapping_status = 'P' OR M.create_timestamp > DATEADD(day, -60, GETDATE())
INSERT INTO #mapped
SELECT N.daxtra_code, K.Code, 80, 3
FROM #named N
JOIN dbo.IO_Skill K ON K.Description = N.daxtra_code
INSERT INTO #mapped
SELECT N.daxtra_code, K.SkillCode, 80, 4
FROM #named N
JOIN dbo.IO_CodeKeyword K ON K.Keyword = N.daxtra_code
SELECT M.daxtra_code, M.skill_id, K.Description, M.MatchRating,
  ROW_NUMBER() OVER (PARTITION BY M.daxtra_code ORDER BY M.Choice, M.skill_id) AS Best
INTO #best FROM #mapped M JOIN dbo.IO_Skill K ON K.Code = M.skill_id
SELECT N.daxtra_code, ISNULL(B.skill_id, '') AS skill_id, ISNULL(B.Description, '') AS description,
  ISNULL(B.MatchRating, 0) AS match_rating
FROM #named N LEFT JOIN #best B ON B.daxtra_code = N.daxtra_code AND B.Best = 1
ORDER BY N.Place
GO
