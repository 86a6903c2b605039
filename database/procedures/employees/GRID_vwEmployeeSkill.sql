IF OBJECT_ID('dbo.GRID_vwEmployeeSkill', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwEmployeeSkill
GO
-- Skills of an employee. The grid is edited and written back: every stored row comes, with AJE (actual job experience)
-- as Yes or nothing.
CREATE PROCEDURE dbo.GRID_vwEmployeeSkill @sort nvarchar(100) = '2', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT S.Skill_ID AS [Skill ID], K.Description AS [Skill Description],
  CASE WHEN S.Actual_Job_Experience = 1 THEN 'Yes' ELSE '' END AS AJE,
  S.Years_Experience AS Years,
  RTRIM(ISNULL(RTRIM(S.Confidence) + ' - ' + C.Description, ISNULL(S.Confidence, ''))) AS Confidence, S.Comment
INTO #rows
FROM dbo.EmployeeSkill S
LEFT JOIN dbo.IO_Skill K ON K.Code = S.Skill_ID
LEFT JOIN dbo.IO_SkillConfidence C ON C.Code = S.Confidence
WHERE S.EMPLOYEE_ID = @employee
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
