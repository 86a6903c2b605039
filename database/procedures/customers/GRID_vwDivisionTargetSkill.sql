IF OBJECT_ID('dbo.GRID_vwDivisionTargetSkill', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwDivisionTargetSkill
GO
-- Skills that a division often looks for.
CREATE PROCEDURE dbo.GRID_vwDivisionTargetSkill @sort nvarchar(100) = '1', @division char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT ISNULL(K.Description, T.Skill_ID) AS Skill,
  ISNULL(RTRIM(C.First_Name) + ' ' + RTRIM(C.Last_Name), T.ContactComment) AS Contact, T.Comment,
  T.Target_Skill_ID AS [Target Skill ID]
INTO #rows
FROM dbo.DivisionTargetSkill T
LEFT JOIN dbo.IO_Skill K ON K.Code = T.Skill_ID
LEFT JOIN dbo.ContactMaster C ON C.Contact_ID = T.ContactKey
WHERE T.Division_ID = @division
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
