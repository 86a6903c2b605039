IF OBJECT_ID('dbo.GRID_vwDivisionOrderCareer', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwDivisionOrderCareer
GO
-- Career orders of a division, the latest first.
CREATE PROCEDURE dbo.GRID_vwDivisionOrderCareer @sort nvarchar(100) = '3 DESC', @division char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.CareerOrderRows WHERE [Division ID] = @division
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
