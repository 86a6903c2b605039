IF OBJECT_ID('dbo.ShortCheckNumber', 'FN') IS NOT NULL DROP FUNCTION dbo.ShortCheckNumber
GO
-- The number as it stands on the check: stored ones begin with zeros.
CREATE FUNCTION dbo.ShortCheckNumber (@number nvarchar(15)) RETURNS nvarchar(15) AS
BEGIN
  RETURN SUBSTRING(RTRIM(@number), PATINDEX('%[^0]%', @number + 'x'), 15)
END
GO
