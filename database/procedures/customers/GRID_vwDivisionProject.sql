IF OBJECT_ID('dbo.GRID_vwDivisionProject', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwDivisionProject
GO
-- Projects and peak seasons of a division.
CREATE PROCEDURE dbo.GRID_vwDivisionProject @sort nvarchar(100) = '1', @division char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT M.Description AS Month, ISNULL(RTRIM(C.First_Name) + ' ' + RTRIM(C.Last_Name), P.ContactComment) AS Contact,
  P.Comment, P.Project_ID AS [Project ID]
INTO #rows
FROM dbo.DivisionProject P
LEFT JOIN dbo.IO_Month M ON M.Code = P.ProjectMonth
LEFT JOIN dbo.ContactMaster C ON C.Contact_ID = P.ContactKey
WHERE P.Division_ID = @division
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
