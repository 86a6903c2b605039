IF OBJECT_ID('dbo.AR_INVOICE_PRINTNEEDED_UPDATE', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_INVOICE_PRINTNEEDED_UPDATE
GO
-- These invoices (keys with commas between them) of a print run have gone out.
CREATE PROCEDURE dbo.AR_INVOICE_PRINTNEEDED_UPDATE @DocKeySet nvarchar(max), @ReprintKey int AS
SET NOCOUNT ON
UPDATE dbo.AR_INVOICE SET IsPrintNeeded = 0, PrintDate = ISNULL(PrintDate, GETDATE()), ReprintDate = GETDATE()
WHERE IsPrintNeeded = @ReprintKey
  AND CHARINDEX(',' + RTRIM(DocumentKey) + ',', ',' + REPLACE(@DocKeySet, ' ', '') + ',') > 0
GO
