IF OBJECT_ID('dbo.DivisionMaster_Named', 'TR') IS NOT NULL DROP TRIGGER dbo.DivisionMaster_Named
GO
-- Keeps the words by which lookups find a division.
CREATE TRIGGER dbo.DivisionMaster_Named ON dbo.DivisionMaster FOR INSERT, UPDATE, DELETE AS
SET NOCOUNT ON
IF EXISTS (SELECT * FROM inserted) AND NOT (UPDATE(Division_Name)) RETURN
DELETE N FROM dbo.NameWord N JOIN deleted D ON D.Division_ID = N.Record_ID WHERE N.Kind = 'D'
INSERT INTO dbo.NameWord (Kind, Word, Record_ID)
SELECT 'D', W.Word, I.Division_ID
FROM inserted I
CROSS APPLY dbo.WordsOf(I.Division_Name) W
GO
