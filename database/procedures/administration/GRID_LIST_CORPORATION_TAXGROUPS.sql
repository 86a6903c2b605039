IF OBJECT_ID('dbo.GRID_LIST_CORPORATION_TAXGROUPS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_CORPORATION_TAXGROUPS
GO
-- Companies of a ledger corporation.
CREATE PROCEDURE dbo.GRID_LIST_CORPORATION_TAXGROUPS @sort nvarchar(100) = '1', @corporation int = -1 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT PRTaxGroupKey AS Company, CompanyName1 AS Name INTO #rows FROM dbo.PR_TAX_GROUP WHERE corporation = @corporation
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
