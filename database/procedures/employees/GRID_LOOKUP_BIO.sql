IF OBJECT_ID('dbo.GRID_LOOKUP_BIO', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_BIO
GO
-- Employees by last name, with what of their biography may be published.
CREATE PROCEDURE dbo.GRID_LOOKUP_BIO @sort varchar(100) = '1', @name varchar(100) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Name, ISNULL(CONVERT(int, B.OkToPublishBio), 0) AS [Publish Biography],
       ISNULL(CONVERT(int, B.OkToPublishPicture), 0) AS [Publish Picture], E.City, ISNULL(CONVERT(int, B.OkToPublishBio), 0) AS [Stored Biography],
       ISNULL(CONVERT(int, B.OkToPublishPicture), 0) AS [Stored Picture], CASE WHEN E.Status = '1' THEN 1 ELSE 0 END AS Active, E.Employee_ID AS [Employee ID]
INTO #rows
FROM dbo.EmployeeMaster E LEFT JOIN dbo.Biography B ON B.Employee_ID = E.Employee_ID
WHERE @name IS NULL OR E.Last_Name LIKE dbo.LikeText(@name) + '%'
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
