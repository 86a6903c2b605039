IF OBJECT_ID('dbo.GRID_LIST_DEPARTMENT_BRANCHES', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_DEPARTMENT_BRANCHES
GO
-- Branches of a ledger department.
CREATE PROCEDURE dbo.GRID_LIST_DEPARTMENT_BRANCHES @sort nvarchar(100) = '1', @department int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Branch_ID AS ID, Branch_Name AS Name INTO #rows FROM dbo.CFG_BranchProfile WHERE department = @department
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
