IF OBJECT_ID('dbo.GRID_vwDivisionContact', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwDivisionContact
GO
-- Contacts of a division; inactive ones only on request.
CREATE PROCEDURE dbo.GRID_vwDivisionContact @sort nvarchar(100) = '1', @division char(8) = NULL, @hidden int = 0 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.ContactRows WHERE [Division ID] = @division AND (Inactive = 0 OR @hidden = 1)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
