IF OBJECT_ID('dbo.GRID_vwCustomerAssignment', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwCustomerAssignment
GO
-- Assignments at a customer, the latest first.
CREATE PROCEDURE dbo.GRID_vwCustomerAssignment @sort nvarchar(100) = '4 DESC', @customer char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.PlacementRows WHERE [Customer ID] = @customer
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
