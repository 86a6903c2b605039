IF OBJECT_ID('dbo.GRID_vwDivisionTargetDOT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwDivisionTargetDOT
GO
-- Occupations that a division often looks for.
CREATE PROCEDURE dbo.GRID_vwDivisionTargetDOT @sort nvarchar(100) = '1', @division char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT T.DOT_Code AS [DOT Code], K.DOT_Title AS Title,
  ISNULL(RTRIM(C.First_Name) + ' ' + RTRIM(C.Last_Name), T.ContactComment) AS Contact, T.Comment,
  T.Target_DOT_ID AS [Target DOT ID]
INTO #rows
FROM dbo.DivisionTargetDOT T
LEFT JOIN dbo.IO_DOTCode K ON K.DOT_Code = T.DOT_Code
LEFT JOIN dbo.ContactMaster C ON C.Contact_ID = T.ContactKey
WHERE T.Division_ID = @division
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
