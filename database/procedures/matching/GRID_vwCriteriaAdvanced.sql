IF OBJECT_ID('dbo.GRID_vwCriteriaAdvanced', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwCriteriaAdvanced
GO
-- Advanced criteria of a match as they are being edited.
CREATE PROCEDURE dbo.GRID_vwCriteriaAdvanced @sort nvarchar(100) = '5,10', @match char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT C.Category, C.Label, W.Condition, W.DataValue AS Value, W.Group_Number AS [Group],
  W.Condition AS [Condition Code], C.SearchDataType AS [Data Type], C.SearchIOTable AS Lookup,
  W.Column_ID AS [Column Key], W.Sequence
INTO #rows
FROM dbo.WORK_QuillonCriteriaAdvance W
LEFT JOIN dbo.QuillonColumn C ON C.ColumnKey = W.Column_ID
WHERE W.QuillonKey = @match
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
