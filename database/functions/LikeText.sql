IF OBJECT_ID('dbo.LikeText') IS NOT NULL DROP FUNCTION dbo.LikeText
GO
-- A text of a user as it must stand in a LIKE pattern, where %, _ and [ have a meaning.
CREATE FUNCTION dbo.LikeText (@text nvarchar(200)) RETURNS nvarchar(600) AS
BEGIN
  RETURN REPLACE(REPLACE(REPLACE(@text, '[', '[[]'), '%', '[%]'), '_', '[_]')
END
GO
