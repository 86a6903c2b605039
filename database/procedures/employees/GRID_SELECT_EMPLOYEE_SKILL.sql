IF OBJECT_ID('dbo.GRID_SELECT_EMPLOYEE_SKILL', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_SELECT_EMPLOYEE_SKILL
GO
-- Skills of an employee, to choose those that go into a resume.
CREATE PROCEDURE dbo.GRID_SELECT_EMPLOYEE_SKILL @sort nvarchar(100) = '3', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 1 AS [Select], S.Years_Experience AS Years, ISNULL(K.Description, S.Skill_ID) AS [Skill Description], S.Comment
INTO #rows
FROM dbo.EmployeeSkill S LEFT JOIN dbo.IO_Skill K ON K.Code = S.Skill_ID
WHERE S.EMPLOYEE_ID = @employee
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
