IF OBJECT_ID('dbo.DOCUMENT_CHANGED', 'P') IS NOT NULL DROP PROCEDURE dbo.DOCUMENT_CHANGED
GO
-- Tells the audit trail who has voided or written off a document: that of the billing profile for a receivable (AR),
-- that of the vendor for a payable (AP). CHECKS_CHANGED does it for paychecks.
CREATE PROCEDURE dbo.DOCUMENT_CHANGED @module char(2), @document nvarchar(15), @what nvarchar(50) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
INSERT INTO dbo.RecordChange (Context, RecordKey, Field, OldValue, NewValue, ChangeUser)
SELECT 'BP', BillingProfileKey, RTRIM(DocumentKey), CONVERT(nvarchar(20), Amount), @what, dbo.CurrentUserKey()
FROM dbo.AR_DOCUMENT
WHERE @module = 'AR' AND DocumentKey = @document AND BillingProfileKey IS NOT NULL
UNION ALL
SELECT 'AV', Vendor_ID, 'Payable ' + RTRIM(document_id) + ISNULL(', ' + NULLIF(RTRIM(document_number), ''), ''),
  CONVERT(nvarchar(20), Amount), @what, dbo.CurrentUserKey()
FROM dbo.AP_DOCUMENT
WHERE @module = 'AP' AND document_id = TRY_CONVERT(int, @document) AND Vendor_ID IS NOT NULL
GO
