IF OBJECT_ID('dbo.FieldTitle') IS NOT NULL DROP FUNCTION dbo.FieldTitle
GO
-- A column's name in words: "End_Actual_Date" and "BillingProfileKey" become "End Actual Date" and "Billing Profile
-- Key".
CREATE FUNCTION dbo.FieldTitle (@column nvarchar(100)) RETURNS nvarchar(120) AS
BEGIN
  DECLARE @title nvarchar(120), @place int, @last int, @next int
  IF @column LIKE 'Rate[A-Z][A-Z]%'
    RETURN CASE SUBSTRING(@column, 5, 2) WHEN 'RG' THEN 'Regular ' WHEN 'OT' THEN 'Overtime ' ELSE 'Double '
      END + SUBSTRING(@column, 7, 20)
  IF @column = 'APVENDORKEY' RETURN 'Vendor'
  IF @column = 'APREFERENCE' RETURN 'Vendor Reference'
  SELECT @title = '', @place = 1, @last = 32
  WHILE @place <= LEN(@column)
  BEGIN
    SET @next = ASCII(SUBSTRING(@column, @place, 1))
    IF @next = ASCII('_') SET @next = 32
    ELSE IF @next BETWEEN 97 AND 122 AND @last = 32 SET @next = @next - 32
    ELSE IF @next BETWEEN 65 AND 90 AND @last BETWEEN 97 AND 122 SET @title = @title + ' '
    SELECT @title = @title + CHAR(@next), @last = @next, @place = @place + 1
  END
  RETURN REPLACE(@title, '  ', ' ')
END
GO
