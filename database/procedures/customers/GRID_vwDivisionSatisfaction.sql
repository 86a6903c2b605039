IF OBJECT_ID('dbo.GRID_vwDivisionSatisfaction', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwDivisionSatisfaction
GO
-- Employees' answers about a division.
CREATE PROCEDURE dbo.GRID_vwDivisionSatisfaction @sort nvarchar(100) = '5 DESC', @record char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.SatisfactionRows WHERE [Division ID] = @record
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
