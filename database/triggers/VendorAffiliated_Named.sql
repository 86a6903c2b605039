IF OBJECT_ID('dbo.VendorAffiliated_Named', 'TR') IS NOT NULL DROP TRIGGER dbo.VendorAffiliated_Named
GO
-- Keeps the words by which lookups find a vendor.
CREATE TRIGGER dbo.VendorAffiliated_Named ON dbo.VendorAffiliated FOR INSERT, UPDATE, DELETE AS
SET NOCOUNT ON
IF EXISTS (SELECT * FROM inserted) AND NOT (UPDATE(Vendor_Name)) RETURN
DELETE N FROM dbo.NameWord N JOIN deleted D ON D.Vendor_ID = N.Record_ID WHERE N.Kind = 'V'
INSERT INTO dbo.NameWord (Kind, Word, Record_ID)
SELECT 'V', W.Word, I.Vendor_ID
FROM inserted I
CROSS APPLY dbo.WordsOf(I.Vendor_Name) W
GO
