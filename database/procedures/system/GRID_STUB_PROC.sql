IF OBJECT_ID('dbo.GRID_STUB_PROC', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_STUB_PROC
GO
-- What a grid calls that has no procedure of its own yet: an empty list, whatever it is given.
CREATE PROCEDURE dbo.GRID_STUB_PROC @sort nvarchar(100) = NULL, @p1 nvarchar(100) = NULL, @p2 nvarchar(100) = NULL,
  @p3 nvarchar(100) = NULL AS
SET NOCOUNT ON
SELECT '' AS Code, '' AS Description WHERE 1 = 0
GO
