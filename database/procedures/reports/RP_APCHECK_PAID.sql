IF OBJECT_ID('dbo.RP_APCHECK_PAID', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_APCHECK_PAID
GO
-- The documents that the checks of RP_APCHECK pay, with the discount that they take.
CREATE PROCEDURE dbo.RP_APCHECK_PAID @process int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT N.document_id, P.document_date AS Date, P.document_number AS Number, P.Description, P.Balance AS Owed,
  NULLIF(T.Discount, 0) AS Discount, ABS(A.Amount) AS Paid
FROM dbo.AP_PENDING_CHECK_NUMBERS N
JOIN dbo.AP_PENDING_APPLY A ON ISNULL(A.from_document_id, A.document_id) = N.document_id
LEFT JOIN dbo.AP_DOCUMENT P ON P.document_id = A.applied_document_id
OUTER APPLY dbo.DiscountTaken(A.applied_document_id, -A.Amount, A.applied_date) T
WHERE N.checkout_spid = @process
ORDER BY N.document_id, P.document_date, P.document_number
GO
