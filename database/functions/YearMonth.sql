IF OBJECT_ID('dbo.YearMonth') IS NOT NULL DROP FUNCTION dbo.YearMonth
GO
-- A month as it is stored (MMYYYY) in the order of time: YYYY-MM.
CREATE FUNCTION dbo.YearMonth (@month nvarchar(7)) RETURNS nvarchar(7) AS
BEGIN
  RETURN CASE WHEN @month LIKE '[01][0-9][12][0-9][0-9][0-9]%' THEN SUBSTRING(@month, 3, 4) + '-' + LEFT(@month, 2)
    ELSE @month END
END
GO
