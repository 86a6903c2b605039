IF OBJECT_ID('dbo.GRID_LIST_CEVT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_CEVT
GO
-- Events that contacts are invited to.
CREATE PROCEDURE dbo.GRID_LIST_CEVT @sort nvarchar(100) = '8' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Event_ID, Frequency, Frequency_Comment AS [Frequency Comment], Audience, Unit_Description AS [Unit Description],
  Unit_Cost AS [Unit Cost], Unit_Postage AS [Unit Postage], Description INTO #rows
FROM dbo.ContactEventMaster
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
