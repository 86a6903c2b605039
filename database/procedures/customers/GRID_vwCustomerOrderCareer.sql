IF OBJECT_ID('dbo.GRID_vwCustomerOrderCareer', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwCustomerOrderCareer
GO
-- Career orders of a customer, the latest first.
CREATE PROCEDURE dbo.GRID_vwCustomerOrderCareer @sort nvarchar(100) = '3 DESC', @customer char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.CareerOrderRows WHERE [Customer ID] = @customer
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
