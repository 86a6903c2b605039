IF OBJECT_ID('dbo.GRID_vwEmployeeDOT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwEmployeeDOT
GO
-- Occupations of an employee by the occupational directory. The grid is edited and written back.
CREATE PROCEDURE dbo.GRID_vwEmployeeDOT @sort nvarchar(100) = '1', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT D.DOT_Code AS [DOT Code], K.DOT_Title AS [DOT Description], D.Industry_Code AS [Industry Code],
  I.Description AS [Industry Description], D.Years_Experience AS Years,
  RTRIM(ISNULL(RTRIM(D.Confidence) + ' - ' + C.Description, ISNULL(D.Confidence, ''))) AS Confidence, D.Comment,
  D.EMPLOYEEDOT_ID AS [Employee DOT ID]
INTO #rows
FROM dbo.EmployeeDOT D
LEFT JOIN dbo.IO_DOTCode K ON K.DOT_Code = D.DOT_Code
LEFT JOIN dbo.IO_IndustryCode I ON I.Code = D.Industry_Code
LEFT JOIN dbo.IO_SkillConfidence C ON C.Code = D.Confidence
WHERE D.EMPLOYEE_ID = @employee
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
