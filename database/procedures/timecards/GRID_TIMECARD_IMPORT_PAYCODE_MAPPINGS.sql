IF OBJECT_ID('dbo.GRID_TIMECARD_IMPORT_PAYCODE_MAPPINGS', 'P') IS NOT NULL
  DROP PROCEDURE dbo.GRID_TIMECARD_IMPORT_PAYCODE_MAPPINGS
GO
-- Pay codes of a profile for imported timecards.
CREATE PROCEDURE dbo.GRID_TIMECARD_IMPORT_PAYCODE_MAPPINGS @sort nvarchar(100) = '1', @format int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT M.PayCode_ToMap AS [Imported Code], M.Korvel_PayCode AS [Pay Code], P.Description INTO #rows
FROM dbo.IMPORT_TC_PAYCODE_MAPPING M
LEFT JOIN dbo.CodePayBill P ON P.Code = M.Korvel_PayCode
WHERE M.Format_ID = @format
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
