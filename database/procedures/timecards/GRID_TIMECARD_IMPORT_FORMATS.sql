IF OBJECT_ID('dbo.GRID_TIMECARD_IMPORT_FORMATS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_TIMECARD_IMPORT_FORMATS
GO
-- Profiles that translate the pay codes of imported timecards.
CREATE PROCEDURE dbo.GRID_TIMECARD_IMPORT_FORMATS @sort nvarchar(100) = '2' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Format_ID AS ID, Format_Name AS Format, Format_Description AS Description INTO #rows
FROM dbo.IMPORT_TC_PAYCODE_FORMAT
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
