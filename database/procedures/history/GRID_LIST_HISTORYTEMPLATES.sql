IF OBJECT_ID('dbo.GRID_LIST_HISTORYTEMPLATES', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_HISTORYTEMPLATES
GO
-- Text templates for history entries and invoices.
CREATE PROCEDURE dbo.GRID_LIST_HISTORYTEMPLATES @sort nvarchar(100) = '1' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT DescriptionShort AS Description, HistoryEvent AS Event, HistorySubject AS Subject, TemplateText,
  ISNULL(template_type, 'EMP') AS Type, TemplateKey INTO #rows
FROM dbo.HistoryTemplate
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
