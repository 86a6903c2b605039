IF OBJECT_ID('dbo.GRID_LOOKUP_SUPPLEMENT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_SUPPLEMENT
GO
-- Worksite supplements of a customer.
CREATE PROCEDURE dbo.GRID_LOOKUP_SUPPLEMENT @sort nvarchar(100) = '1', @customer char(8) = NULL AS
SET NOCOUNT ON
SELECT Description, ActualDate AS Date, Supplement_ID AS [Supplement ID]
INTO #rows
FROM dbo.WorksiteSupplement
WHERE Customer_ID = @customer
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
