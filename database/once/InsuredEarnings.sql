-- Earnings once didn't tell whether they were insured: it went by the present pay codes.
UPDATE E
SET IsSubjectWC = C.IsSubjectWC
FROM dbo.PRHistEarn E
JOIN dbo.CodePayBill C ON C.Code = E.EARNINGSKEY
WHERE E.IsSubjectWC IS NULL
GO
