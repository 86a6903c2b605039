IF OBJECT_ID('dbo.PLACEMENT_INVOICE', 'P') IS NOT NULL DROP PROCEDURE dbo.PLACEMENT_INVOICE
GO
-- The invoice for the placement of a career order, as long as it isn't void.
CREATE PROCEDURE dbo.PLACEMENT_INVOICE @order char(8) AS
SET NOCOUNT ON
SELECT RTRIM(MAX(DocumentKey)) AS DocumentKey
FROM dbo.AR_INVOICE_DETAIL
WHERE OrderKey = @order AND ISNULL(AssignmentKey, '') = '' AND VoidDate IS NULL
GO
