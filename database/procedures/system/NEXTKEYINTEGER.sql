IF OBJECT_ID('dbo.NEXTKEYINTEGER', 'P') IS NOT NULL DROP PROCEDURE dbo.NEXTKEYINTEGER
GO
-- The next whole number of a counter. Every caller gets its own, also when two ask at once.
CREATE PROCEDURE dbo.NEXTKEYINTEGER @SequenceName nvarchar(40) AS
SET NOCOUNT ON
DECLARE @next bigint, @counter nvarchar(50)
SET @counter = @SequenceName + ' number'
IF NOT EXISTS (SELECT * FROM dbo.CFG_Sequence WHERE SequenceName = @counter)
  INSERT INTO dbo.CFG_Sequence (SequenceName, LastValue)
  SELECT @counter, 0
  WHERE NOT EXISTS (SELECT * FROM dbo.CFG_Sequence WITH (UPDLOCK, HOLDLOCK) WHERE SequenceName = @counter)
UPDATE dbo.CFG_Sequence SET @next = LastValue = LastValue + 1 WHERE SequenceName = @counter
SELECT CONVERT(int, @next) AS NextKey
GO
