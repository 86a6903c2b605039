IF OBJECT_ID('dbo.GRID_LOOKUP_BIO', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_BIO
GO
-- Employees with a biography or a picture by name, and what of it may be published: of the branches that the user works
-- for, since it is changed here.
CREATE PROCEDURE dbo.GRID_LOOKUP_BIO @sort nvarchar(100) = '1', @name nvarchar(100) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Name, CONVERT(int, B.OkToPublishBio) AS [Publish Biography],
  CONVERT(int, B.OkToPublishPicture) AS [Publish Picture], E.City, CONVERT(int, B.OkToPublishBio) AS [Stored Biography],
  CONVERT(int, B.OkToPublishPicture) AS [Stored Picture],
  CASE WHEN E.Status = '1' THEN 1 ELSE 0 END AS Active,
  E.Employee_ID AS [Employee ID]
INTO #rows
FROM dbo.EmployeeMaster E
JOIN dbo.Biography B ON B.Employee_ID = E.Employee_ID
WHERE (E.branch_id IS NULL OR E.branch_id IN (SELECT BranchKey FROM dbo.RPT_BRANCH))
  AND (@name IS NULL OR E.Employee_ID IN (SELECT Record_ID FROM dbo.NamesLike('E', @name)))
OPTION (RECOMPILE)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
