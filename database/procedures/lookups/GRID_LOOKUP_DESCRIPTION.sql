IF OBJECT_ID('dbo.GRID_LOOKUP_DESCRIPTION', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_DESCRIPTION
GO
-- The descriptions of a list, for fields that show the description alone. "BATCH_TYPE AR" means the batch types whose
-- code begins with AR.
CREATE PROCEDURE dbo.GRID_LOOKUP_DESCRIPTION @sort nvarchar(100) = '1', @list nvarchar(100) = NULL, @keyType nvarchar(50) = NULL AS
SET NOCOUNT ON
SELECT DISTINCT Description INTO #rows FROM dbo.CodeLists WHERE ListName = @list AND IsOffered = 1
UNION SELECT Description50 FROM dbo.BATCH_TYPE WHERE @list LIKE 'BATCH_TYPE %' AND IsCreatable = 1 AND Source LIKE SUBSTRING(@list, 12, 50) + '%'
UNION SELECT Description FROM dbo.GL_CHECKBOOK_CATEGORY WHERE @list = 'GL_CHECKBOOK_CATEGORY' AND Code > 0
UNION SELECT Category FROM dbo.GL_POSTING_DEFAULT WHERE @list = 'GL_POSTING_DEFAULT'
  AND (Category NOT LIKE 'Tarnel%' OR dbo.ConfigYes('Korvel\Brevane\ElectronicBanking\BAIFileImportActive') = 1)
UNION SELECT Description FROM dbo.CodeFIPS WHERE @list = 'CODEFIPS' AND @keyType > '' AND Code LIKE @keyType + '%'
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
