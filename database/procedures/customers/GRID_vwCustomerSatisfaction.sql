IF OBJECT_ID('dbo.GRID_vwCustomerSatisfaction', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwCustomerSatisfaction
GO
-- Employees' answers about a customer.
CREATE PROCEDURE dbo.GRID_vwCustomerSatisfaction @sort nvarchar(100) = '5 DESC', @record char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.SatisfactionRows WHERE [Customer ID] = @record
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
