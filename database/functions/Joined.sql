IF OBJECT_ID('dbo.Joined', 'FN') IS NOT NULL DROP FUNCTION dbo.Joined
GO
-- The texts of several rows in one: dbo.Joined((SELECT ', ' + Name FROM ... ORDER BY Name FOR XML PATH(''))). It gives
-- them back the signs that XML writes otherwise. NULL without a row.
CREATE FUNCTION dbo.Joined (@rows nvarchar(max)) RETURNS nvarchar(max) AS
BEGIN
  RETURN REPLACE(REPLACE(REPLACE(REPLACE(@rows, '&#x0D;', CHAR(13)), '&lt;', '<'), '&gt;', '>'), '&amp;', '&')
END
GO
