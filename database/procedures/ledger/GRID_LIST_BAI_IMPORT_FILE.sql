IF OBJECT_ID('dbo.GRID_LIST_BAI_IMPORT_FILE', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_BAI_IMPORT_FILE
GO
-- Bank statements that were read.
CREATE PROCEDURE dbo.GRID_LIST_BAI_IMPORT_FILE @sort nvarchar(100) = '1 DESC' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT file_id AS [File ID], file_name AS [File Name], create_datetime AS Imported, create_user AS [By],
  record_count AS Records, total_amount AS Total INTO #rows
FROM dbo.BAI_IMPORT_FILE
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
