IF OBJECT_ID('dbo.GRID_LOOKUP_IOCODEDESCRIPTION', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_IOCODEDESCRIPTION
GO
-- Codes and descriptions of a code table. Fields whose list is chosen from several tables offer their own.
CREATE PROCEDURE dbo.GRID_LOOKUP_IOCODEDESCRIPTION @sort nvarchar(100) = '2', @list nvarchar(100) = NULL,
  @keyType nvarchar(50) = NULL AS
SET NOCOUNT ON
SELECT Code, Description INTO #rows FROM dbo.CodeLists WHERE ListName = @list AND IsOffered = 1
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
