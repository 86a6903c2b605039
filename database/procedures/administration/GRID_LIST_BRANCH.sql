IF OBJECT_ID('dbo.GRID_LIST_BRANCH', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_BRANCH
GO
-- All branches.
CREATE PROCEDURE dbo.GRID_LIST_BRANCH @sort nvarchar(100) = '1' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Branch_ID AS [Branch ID], Branch_Name AS Name, City, StateCode AS State, PRTaxGroupKey AS Company,
  department AS Department, CONVERT(int, IsVisible) AS Visible INTO #rows
FROM dbo.CFG_BranchProfile
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
