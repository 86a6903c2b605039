IF OBJECT_ID('dbo.PR_DEDUCTION_FILING_Kept', 'TR') IS NOT NULL DROP TRIGGER dbo.PR_DEDUCTION_FILING_Kept
GO
-- A filing status that somebody's taxes are reckoned by stays: payroll would stop for everybody.
CREATE TRIGGER dbo.PR_DEDUCTION_FILING_Kept ON dbo.PR_DEDUCTION_FILING FOR UPDATE, DELETE AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
IF EXISTS (SELECT * FROM inserted) AND NOT (UPDATE(DeductionKey) OR UPDATE(FilingStatus)) RETURN
DECLARE @text nvarchar(400)
SELECT TOP 1 @text = '"' + RTRIM(D.FilingStatus) + '" of ' + RTRIM(D.DeductionKey)
  + ' is in use and can''t be deleted or renamed.' + CHAR(10) + CHAR(10)
  + 'It is used in: employees'' payroll settings (' + CONVERT(nvarchar(10), COUNT(*)) + ').'
FROM deleted D
JOIN (SELECT StateCode AS Tax, FilingStatus AS Status
  FROM dbo.EmployeePRState
  UNION ALL
  SELECT LocalCode, FilingStatus
  FROM dbo.EmployeePRLocal
  UNION ALL
  SELECT 'EIC', ISNULL(NULLIF(EICFilingStatus, ''), 'NONE')
  FROM dbo.EmployeePRMaster
  UNION ALL
  SELECT
    CASE W42020_FederalTaxMethod WHEN 1 THEN 'FIT2020' ELSE 'FIT' END,
    CASE W42020_FederalTaxMethod
      WHEN 1 THEN ISNULL(NULLIF(W42020_FedFilingStatus, ''), '2020S')
      ELSE ISNULL(NULLIF(FedFilingStatus, ''), 'S')
    END
  FROM dbo.EmployeePRMaster) U ON U.Tax = D.DeductionKey AND U.Status = D.FilingStatus
WHERE NOT EXISTS (SELECT * FROM dbo.PR_DEDUCTION_FILING F
  WHERE F.DeductionKey = D.DeductionKey AND F.FilingStatus = D.FilingStatus)
GROUP BY D.DeductionKey, D.FilingStatus
IF @text IS NOT NULL
  THROW 50000, @text, 1
GO
