IF OBJECT_ID('dbo.TAKE_NUMBERS', 'P') IS NOT NULL DROP PROCEDURE dbo.TAKE_NUMBERS
GO
-- Takes @count numbers of a counter at once; @first is the first of them. The counters are those of NEXTKEYINTEGER.
-- Only procedures call it: a wrong count would give a number twice.
CREATE PROCEDURE dbo.TAKE_NUMBERS @counter nvarchar(40), @count int, @first int OUTPUT AS
SET NOCOUNT ON
DECLARE @last bigint, @name nvarchar(50)
SET @name = @counter + ' number'
INSERT INTO dbo.CFG_Sequence (SequenceName, LastValue)
SELECT @name, 0
WHERE NOT EXISTS (SELECT * FROM dbo.CFG_Sequence WITH (UPDLOCK, HOLDLOCK) WHERE SequenceName = @name)
UPDATE dbo.CFG_Sequence SET @last = LastValue = LastValue + @count WHERE SequenceName = @name
SET @first = @last - @count + 1
GO
DENY EXECUTE ON dbo.TAKE_NUMBERS TO KORVEL_USER
GO
