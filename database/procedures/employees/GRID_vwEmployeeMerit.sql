IF OBJECT_ID('dbo.GRID_vwEmployeeMerit', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwEmployeeMerit
GO
-- Customers' evaluations of an employee.
CREATE PROCEDURE dbo.GRID_vwEmployeeMerit @sort nvarchar(100) = '5 DESC', @record char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.MeritRows WHERE [Employee ID] = @record
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
