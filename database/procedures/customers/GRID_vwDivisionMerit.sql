IF OBJECT_ID('dbo.GRID_vwDivisionMerit', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwDivisionMerit
GO
-- Customers' evaluations by a division.
CREATE PROCEDURE dbo.GRID_vwDivisionMerit @sort nvarchar(100) = '5 DESC', @record char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.MeritRows WHERE [Division ID] = @record
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
