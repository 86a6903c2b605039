IF OBJECT_ID('dbo.CHECKBOOK_TAKE', 'P') IS NOT NULL DROP PROCEDURE dbo.CHECKBOOK_TAKE
GO
-- The only hand that gives out check numbers: @count of them for checks (CHECKS), deposits (DIRECT) or paycards
-- (PAYCARD), from the checkbook's next one on, or from the one that somebody typed. It answers the first. A number that
-- was used is refused, or passed over when nobody asked for it. With @look they are only looked for: whoever prints
-- knows later how many there are (CHECKBOOK_USED). With @again a typed number may be that of a void entry: the same paper
-- was entered wrongly before.
CREATE PROCEDURE dbo.CHECKBOOK_TAKE @checkbook nvarchar(20), @kind nvarchar(10), @count int, @typed int = NULL,
  @look bit = 0, @again bit = 0 AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @first int, @last int, @used nvarchar(15), @number nvarchar(15), @free nvarchar(15)
BEGIN TRANSACTION
UPDATE dbo.GL_CHECKBOOK SET NextCheck = NextCheck WHERE CheckbookKey = @checkbook -- one after the other
SELECT @first = CASE @kind WHEN 'DIRECT' THEN NextDirectDeposit WHEN 'PAYCARD' THEN NextPaycard ELSE NextCheck END
FROM dbo.GL_CHECKBOOK
WHERE CheckbookKey = @checkbook
SET @first = ISNULL(@typed, CASE WHEN @first > 0 THEN @first ELSE 1 END)
WHILE 1 = 1
BEGIN
  SELECT @last = @first + @count - 1, @used = NULL
  SELECT @used = MAX(CheckNumber)
  FROM dbo.CHECKBOOK_NUMBER
  WHERE CheckbookKey = @checkbook AND Kind = @kind AND CheckNumber >= RIGHT(REPLICATE('0', 15) + RTRIM(@first), 15)
    AND CheckNumber <= RIGHT(REPLICATE('0', 15) + RTRIM(@last), 15)
    AND (@again = 0 OR IsVoid = 0)
  IF @used IS NULL BREAK
  IF @typed IS NOT NULL AND @number IS NULL
    SET @number = RTRIM(CONVERT(int, @used))
  SET @first = CONVERT(int, @used) + 1
END
IF @number IS NOT NULL
BEGIN
  SET @free = RTRIM(@first)
  COMMIT TRANSACTION
  RAISERROR ('Number %s has already been used in this checkbook. The next available number is %s.', 16, 1, @number,
    @free)
  RETURN
END
IF @look = 0 EXEC dbo.CHECKBOOK_USED @checkbook, @kind, @last
COMMIT TRANSACTION
SELECT @first AS FirstNumber
GO
