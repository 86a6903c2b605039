IF OBJECT_ID('dbo.GRID_vwCustomerContact', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwCustomerContact
GO
-- Contacts of a customer; inactive ones only on request.
CREATE PROCEDURE dbo.GRID_vwCustomerContact @sort nvarchar(100) = '1', @customer char(8) = NULL, @hidden int = 0 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.ContactRows WHERE [Customer ID] = @customer AND (Inactive = 0 OR @hidden = 1)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
