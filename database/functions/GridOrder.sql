IF OBJECT_ID('dbo.GridOrder') IS NOT NULL DROP FUNCTION dbo.GridOrder
GO
-- The ORDER BY of a grid: @sort is a list of column numbers such as '3 DESC,1'. Anything else orders by the first
-- column, so that no text of a caller can become part of a statement.
CREATE FUNCTION dbo.GridOrder (@sort nvarchar(100)) RETURNS nvarchar(120) AS
BEGIN
  DECLARE @plain nvarchar(100)
  SET @plain = REPLACE(REPLACE(REPLACE(UPPER(ISNULL(@sort, '')), ' DESC', ''), ' ASC', ''), ' ', '')
  IF @plain = '' OR @plain LIKE '%[^0-9,]%' OR ',' + @plain + ',' LIKE '%,,%' OR ',' + @plain LIKE '%,0%'
    RETURN ' ORDER BY 1'
  RETURN ' ORDER BY ' + @sort
END
GO
