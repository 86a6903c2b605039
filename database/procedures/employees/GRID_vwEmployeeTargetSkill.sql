IF OBJECT_ID('dbo.GRID_vwEmployeeTargetSkill', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwEmployeeTargetSkill
GO
-- Divisions that often look for a skill that the employee has, or for a wider one, and whom to call there.
CREATE PROCEDURE dbo.GRID_vwEmployeeTargetSkill @sort nvarchar(100) = '1', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT C.Customer_Name AS Customer, D.Division_Name AS Division, K.Description AS Skill,
  ISNULL(RTRIM(P.First_Name) + ' ' + RTRIM(P.Last_Name), T.ContactComment) AS Contact, T.Comment,
  T.Target_Skill_ID AS [Target Skill ID]
INTO #rows
FROM dbo.DivisionTargetSkill T
JOIN dbo.DivisionMaster D ON D.Division_ID = T.Division_ID AND D.is_hidden = 0
JOIN dbo.CustomerMaster C ON C.Customer_ID = D.Customer_ID AND C.DoNotService = 0
LEFT JOIN dbo.PresentContacts P ON P.Contact_ID = T.ContactKey AND P.Customer_ID = D.Customer_ID
LEFT JOIN dbo.IO_Skill K ON K.Code = T.Skill_ID
WHERE EXISTS (SELECT * FROM dbo.EmployeeSkill S
  WHERE S.EMPLOYEE_ID = @employee AND S.Skill_ID LIKE dbo.LikeText(RTRIM(T.Skill_ID)) + '%')
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
