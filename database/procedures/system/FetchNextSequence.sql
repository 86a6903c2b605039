IF OBJECT_ID('dbo.FetchNextSequence', 'P') IS NOT NULL DROP PROCEDURE dbo.FetchNextSequence
GO
-- The next record key of a table: eight digits. Every caller gets its own, also when two ask at once.
CREATE PROCEDURE dbo.FetchNextSequence @SequenceName nvarchar(50) AS
SET NOCOUNT ON
DECLARE @next bigint
IF NOT EXISTS (SELECT * FROM dbo.CFG_Sequence WHERE SequenceName = @SequenceName)
  INSERT INTO dbo.CFG_Sequence (SequenceName, LastValue)
  SELECT @SequenceName, 0
  WHERE NOT EXISTS (SELECT * FROM dbo.CFG_Sequence WITH (UPDLOCK, HOLDLOCK) WHERE SequenceName = @SequenceName)
UPDATE dbo.CFG_Sequence SET @next = LastValue = LastValue + 1 WHERE SequenceName = @SequenceName
SELECT RIGHT('0000000' + CONVERT(nvarchar(20), @next), 8) AS NextKey
GO
