IF OBJECT_ID('dbo.DOCUMENT_CHANGED', 'P') IS NOT NULL DROP PROCEDURE dbo.DOCUMENT_CHANGED
GO
-- Tells the audit trail who has voided or written off a document: for a paycheck (PR) the employee's, for a receivable
-- (AR) the billing profile's, for a payable (AP) the vendor's.
CREATE PROCEDURE dbo.DOCUMENT_CHANGED @module char(2), @document nvarchar(15), @what nvarchar(50) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
INSERT INTO dbo.RecordChange (Context, RecordKey, Field, OldValue, NewValue, IsPayrollRelated, ChangeUser)
SELECT 'EM', EmployeeKey, 'Check ' + dbo.ShortCheckNumber(CheckNumber), CONVERT(nvarchar(20), CheckAmount), @what, 1,
  dbo.CurrentUserKey()
FROM dbo.PRHist
WHERE @module = 'PR' AND PRHistoryKey = TRY_CONVERT(int, @document)
UNION ALL
SELECT 'BP', BillingProfileKey, RTRIM(DocumentKey), CONVERT(nvarchar(20), Amount), @what, 0, dbo.CurrentUserKey()
FROM dbo.AR_DOCUMENT
WHERE @module = 'AR' AND DocumentKey = @document
UNION ALL
SELECT 'AV', Vendor_ID, 'Payable ' + RTRIM(document_id) + ISNULL(', ' + NULLIF(RTRIM(document_number), ''), ''),
  CONVERT(nvarchar(20), Amount), @what, 0, dbo.CurrentUserKey()
FROM dbo.AP_DOCUMENT
WHERE @module = 'AP' AND document_id = TRY_CONVERT(int, @document)
GO
