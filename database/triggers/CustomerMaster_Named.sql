IF OBJECT_ID('dbo.CustomerMaster_Named', 'TR') IS NOT NULL DROP TRIGGER dbo.CustomerMaster_Named
GO
-- Keeps the words by which lookups find a customer.
CREATE TRIGGER dbo.CustomerMaster_Named ON dbo.CustomerMaster FOR INSERT, UPDATE, DELETE AS
SET NOCOUNT ON
IF EXISTS (SELECT * FROM inserted) AND NOT (UPDATE(Customer_Name)) RETURN
DELETE N FROM dbo.NameWord N JOIN deleted D ON D.Customer_ID = N.Record_ID WHERE N.Kind = 'C'
INSERT INTO dbo.NameWord (Kind, Word, Record_ID)
SELECT 'C', W.Word, I.Customer_ID
FROM inserted I
CROSS APPLY dbo.WordsOf(I.Customer_Name) W
GO
