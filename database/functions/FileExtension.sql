IF OBJECT_ID('dbo.FileExtension') IS NOT NULL DROP FUNCTION dbo.FileExtension
GO
-- ".rtf" of "Resume Smith.rtf"; NULL without one. The full-text search reads a document by it.
CREATE FUNCTION dbo.FileExtension (@name nvarchar(256)) RETURNS nvarchar(8) AS
BEGIN
  RETURN
    CASE
      WHEN CHARINDEX('.', REVERSE(RTRIM(@name))) BETWEEN 2 AND 8
        THEN RIGHT(RTRIM(@name), CHARINDEX('.', REVERSE(RTRIM(@name))))
    END
END
GO
