IF OBJECT_ID('dbo.Street') IS NOT NULL DROP FUNCTION dbo.Street
GO
-- Both lines of an address, for files that have one column for them. No comma: not every receiver takes it.
CREATE FUNCTION dbo.Street (@first nvarchar(50), @second nvarchar(50)) RETURNS nvarchar(101) AS
BEGIN
  RETURN LTRIM(RTRIM(RTRIM(ISNULL(@first, '')) + ' ' + ISNULL(@second, '')))
END
GO
