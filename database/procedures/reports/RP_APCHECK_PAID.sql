IF OBJECT_ID('dbo.RP_APCHECK_PAID', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_APCHECK_PAID
GO
-- The documents that the checks of RP_APCHECK pay, with the discount that they take. Of deductions and of vendors' hours,
-- whose they are: a court or another agency has to know.
CREATE PROCEDURE dbo.RP_APCHECK_PAID @process int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT N.document_id, P.document_id AS paid_id, ISNULL(L.Day, P.document_date) AS Date,
  CASE WHEN L.Name IS NULL THEN P.document_number ELSE L.Reference END AS Number,
  CONVERT(nvarchar(100), ISNULL(L.Name, P.Description)) AS Description,
  CASE WHEN L.People > 0 THEN L.Owed ELSE P.Balance END AS Owed, NULLIF(T.Discount, 0) AS Discount,
  CASE WHEN L.People > 0 THEN L.Paid ELSE ABS(A.Amount) END AS Paid, L.People
INTO #paid
FROM dbo.AP_PENDING_CHECK_NUMBERS N
JOIN dbo.AP_PENDING_APPLY A ON ISNULL(A.from_document_id, A.document_id) = N.document_id
LEFT JOIN dbo.AP_DOCUMENT P ON P.document_id = A.applied_document_id
OUTER APPLY dbo.DiscountTaken(A.applied_document_id, -A.Amount, A.applied_date) T
OUTER APPLY (SELECT Name, Reference, Day, Owed, Paid, COUNT(Name) OVER () AS People
  FROM dbo.PaidFor(P.document_id, P.Amount - P.Balance, ISNULL(T.Discount, 0) - A.Amount)) L
WHERE N.checkout_spid = @process
DELETE #paid WHERE People > 0 AND Paid = 0 AND Owed > 0
INSERT INTO #paid (document_id, Date, Description, Discount, Paid)
SELECT document_id, MAX(Date), 'Discount', MAX(Discount), -MAX(Discount)
FROM #paid
WHERE People > 0 AND Discount > 0
GROUP BY document_id, paid_id
UPDATE #paid SET Discount = NULL WHERE People > 0
SELECT document_id, Date, Number, Description, Owed, Discount, Paid
FROM #paid
ORDER BY document_id, Date, Description, Number
GO
