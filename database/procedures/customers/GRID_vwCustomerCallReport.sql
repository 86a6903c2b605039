IF OBJECT_ID('dbo.GRID_vwCustomerCallReport', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwCustomerCallReport
GO
-- Sales calls on all contacts of a customer, the latest first.
CREATE PROCEDURE dbo.GRID_vwCustomerCallReport @sort nvarchar(100) = '1 DESC', @customer char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.SalesCallRows WHERE [Customer ID] = @customer
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
