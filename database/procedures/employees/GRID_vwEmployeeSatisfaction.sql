IF OBJECT_ID('dbo.GRID_vwEmployeeSatisfaction', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwEmployeeSatisfaction
GO
-- Employees' answers about all assignments of one employee.
CREATE PROCEDURE dbo.GRID_vwEmployeeSatisfaction @sort nvarchar(100) = '5 DESC', @record char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.SatisfactionRows WHERE [Employee ID] = @record
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
