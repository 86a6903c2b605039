IF OBJECT_ID('dbo.GRID_vwCustomerOrderTemp', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwCustomerOrderTemp
GO
-- Temporary orders of a customer, the latest first.
CREATE PROCEDURE dbo.GRID_vwCustomerOrderTemp @sort nvarchar(100) = '3 DESC', @customer char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.TempOrderRows WHERE [Customer ID] = @customer
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
