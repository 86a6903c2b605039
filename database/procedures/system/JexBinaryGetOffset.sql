IF OBJECT_ID('dbo.JexBinaryGetOffset', 'P') IS NOT NULL DROP PROCEDURE dbo.JexBinaryGetOffset
GO
-- A slice of a workstation file: @size bytes from @offset on (counted from 0), fewer at the end, none past it.
CREATE PROCEDURE dbo.JexBinaryGetOffset @OSFileName varchar(255), @offset int, @size int AS
SET NOCOUNT ON
SELECT TOP 1 SUBSTRING(CONVERT(varbinary(max), BinaryImage), @offset + 1, CASE WHEN @size > 0 THEN @size ELSE 0 END) AS BinaryImage
FROM dbo.JexSysWorkstationFiles WHERE OSFileName = @OSFileName ORDER BY FileKey DESC
GO
