IF OBJECT_ID('dbo.GRID_vwAttachments', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwAttachments
GO
-- Attachments of a record: its kind, and its key within that kind.
CREATE PROCEDURE dbo.GRID_vwAttachments @sort nvarchar(100) = '1', @type nvarchar(3) = NULL,
  @context nvarchar(50) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Title, FileName AS [File Name], CreateDateTime AS Stored, Attachment_ID AS [Attachment ID]
INTO #rows FROM dbo.ATTACHMENTS WHERE Type = @type AND Context_ID = @context
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
