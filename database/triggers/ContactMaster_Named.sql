IF OBJECT_ID('dbo.ContactMaster_Named', 'TR') IS NOT NULL DROP TRIGGER dbo.ContactMaster_Named
GO
-- Keeps the words by which lookups find a contact.
CREATE TRIGGER dbo.ContactMaster_Named ON dbo.ContactMaster FOR INSERT, UPDATE, DELETE AS
SET NOCOUNT ON
IF EXISTS (SELECT * FROM inserted) AND NOT (UPDATE(First_Name) OR UPDATE(Last_Name) OR UPDATE(NickName)) RETURN
DELETE N FROM dbo.NameWord N JOIN deleted D ON D.Contact_ID = N.Record_ID WHERE N.Kind = 'P'
INSERT INTO dbo.NameWord (Kind, Word, Record_ID)
SELECT 'P', W.Word, I.Contact_ID
FROM inserted I
CROSS APPLY dbo.WordsOf(dbo.PersonText(I.First_Name, I.NickName, I.Last_Name)) W
GO
