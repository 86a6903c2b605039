-- Resumes once brought names whose joined letters were one sign, as it is printed: ff, fi, fl, ffi, ffl. Nobody types that.
DECLARE @sign int, @letters nvarchar(3)
SET @sign = 64256
WHILE @sign <= 64260
BEGIN
  SET @letters = RTRIM(SUBSTRING('ff fi fl ffiffl', (@sign - 64256) * 3 + 1, 3))
  UPDATE dbo.EmployeeMaster
  SET First_Name = REPLACE(First_Name COLLATE Latin1_General_BIN, NCHAR(@sign), @letters),
    Last_Name = REPLACE(Last_Name COLLATE Latin1_General_BIN, NCHAR(@sign), @letters),
    City = REPLACE(City COLLATE Latin1_General_BIN, NCHAR(@sign), @letters), ModifyDatetime = ModifyDatetime
  WHERE CHARINDEX(NCHAR(@sign),
    ISNULL(First_Name, '') + ISNULL(Last_Name, '') + ISNULL(City, '') COLLATE Latin1_General_BIN) > 0
  SET @sign = @sign + 1
END
GO
