IF OBJECT_ID('dbo.JexBinaryGetOffset', 'P') IS NOT NULL DROP PROCEDURE dbo.JexBinaryGetOffset
GO
-- A slice of a workstation file: @size bytes from @offset on (counted from 0), fewer at the end, none past it.
-- It is cut from the column itself, 8000 bytes at a time: a conversion would read the whole file for every slice.
CREATE PROCEDURE dbo.JexBinaryGetOffset @OSFileName nvarchar(255), @offset int, @size int AS
SET NOCOUNT ON
DECLARE @key int, @slice varbinary(max), @part varbinary(8000), @have int
SELECT TOP 1 @key = FileKey FROM dbo.JexSysWorkstationFiles WHERE OSFileName = @OSFileName ORDER BY FileKey DESC
SELECT @slice = 0x, @have = 0
WHILE @have < @size
BEGIN
    SELECT @part = SUBSTRING(BinaryImage, @offset + @have + 1,
      CASE WHEN @size - @have < 8000 THEN @size - @have ELSE 8000 END)
    FROM dbo.JexSysWorkstationFiles
    WHERE FileKey = @key
    IF ISNULL(DATALENGTH(@part), 0) = 0 BREAK
    SELECT @slice = @slice + @part, @have = @have + DATALENGTH(@part)
END
SELECT @slice AS BinaryImage WHERE @key IS NOT NULL
GO
