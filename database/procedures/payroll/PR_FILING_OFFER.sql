IF OBJECT_ID('dbo.PR_FILING_OFFER', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_FILING_OFFER
GO
-- Employees are offered the filing statuses that their taxes have. What somebody has chosen stays in the list.
CREATE PROCEDURE dbo.PR_FILING_OFFER AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
INSERT INTO dbo.CodePRFilingStatus (TaxCode, FilingStatus, Description)
SELECT F.DeductionKey, F.FilingStatus, F.Description50
FROM dbo.PR_DEDUCTION_FILING F JOIN dbo.PR_DEDUCTION D ON D.DeductionKey = F.DeductionKey
WHERE Classification LIKE '[LS]%'
  AND NOT EXISTS (SELECT * FROM dbo.CodePRFilingStatus C
    WHERE C.TaxCode = F.DeductionKey AND C.FilingStatus = F.FilingStatus)
INSERT INTO dbo.CodePRFilingFED (Code, Description, W42020_FederalTaxMethodOnly, IsJexOnly)
SELECT FilingStatus, Description50, CASE DeductionKey WHEN 'FIT2020' THEN 1 ELSE 0 END, 1
FROM dbo.PR_DEDUCTION_FILING F
WHERE DeductionKey IN ('FIT', 'FIT2020')
  AND NOT EXISTS (SELECT * FROM dbo.CodePRFilingFED C WHERE C.Code = F.FilingStatus)
UPDATE C SET Description = F.Description50
FROM dbo.CodePRFilingStatus C
JOIN dbo.PR_DEDUCTION_FILING F ON F.DeductionKey = C.TaxCode AND F.FilingStatus = C.FilingStatus
WHERE C.Description <> F.Description50
DELETE C
FROM dbo.CodePRFilingStatus C
WHERE EXISTS (SELECT * FROM dbo.PR_DEDUCTION_FILING F WHERE F.DeductionKey = C.TaxCode)
  AND NOT EXISTS (SELECT * FROM dbo.PR_DEDUCTION_FILING F
    WHERE F.DeductionKey = C.TaxCode AND F.FilingStatus = C.FilingStatus)
  AND NOT EXISTS (SELECT * FROM dbo.EmployeePRState S WHERE S.StateCode = C.TaxCode AND S.FilingStatus = C.FilingStatus)
  AND NOT EXISTS (SELECT * FROM dbo.EmployeePRLocal L WHERE L.LocalCode = C.TaxCode AND L.FilingStatus = C.FilingStatus)
GO
