IF OBJECT_ID('dbo.GRID_GL_CHECKBOOK_REGISTER_DETAIL', 'P') IS NOT NULL
  DROP PROCEDURE dbo.GRID_GL_CHECKBOOK_REGISTER_DETAIL
GO
-- How a bank entry is split over categories and branches.
CREATE PROCEDURE dbo.GRID_GL_CHECKBOOK_REGISTER_DETAIL @sort nvarchar(100) = '1', @register int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT C.Description AS Category, RTRIM(D.branch_id) + ' - ' + B.Branch_Name AS Branch, D.Amount,
  P.Description AS Department, D.Category AS CategoryCode, D.cm_corporation AS CorporationCode,
  B.department AS DepartmentCode, CONVERT(int, NULL) AS reserve_id
INTO #rows
FROM dbo.GL_CHECKBOOK_REGISTER_DETAIL D
LEFT JOIN dbo.GL_CHECKBOOK_CATEGORY C ON C.Code = D.Category
LEFT JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = D.branch_id
LEFT JOIN dbo.GL_DEPARTMENT P ON P.Department = B.department
WHERE D.checkbook_register_id = @register
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
