IF OBJECT_ID('dbo.GRID_GL_BATCH_STATUS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_BATCH_STATUS
GO
-- States of ledger batches.
CREATE PROCEDURE dbo.GRID_GL_BATCH_STATUS @sort nvarchar(100) = '1' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Code, Description, CONVERT(int, IsDefault) AS IsDefault INTO #rows FROM dbo.GL_BATCH_STATUS
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
