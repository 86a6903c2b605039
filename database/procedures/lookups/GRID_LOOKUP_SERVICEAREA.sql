IF OBJECT_ID('dbo.GRID_LOOKUP_SERVICEAREA', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_SERVICEAREA
GO
-- Service areas to tick. The type is T for all of them.
CREATE PROCEDURE dbo.GRID_LOOKUP_SERVICEAREA @sort nvarchar(100) = '3', @type nvarchar(10) = 'T' AS
SET NOCOUNT ON
SELECT '0' AS [Select], Code, Description
INTO #rows
FROM dbo.IO_ServiceArea
WHERE type = @type OR @type = 'T'
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
