IF OBJECT_ID('dbo.RP_PR001', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_PR001
GO
-- Checks by their date, with what was withheld. Void ones are shown, but not counted: the ledger has them until that
-- day. An advance isn't pay: less was withheld.
CREATE PROCEDURE dbo.RP_PR001 @from datetime, @to datetime, @company nvarchar(15) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT G.Company, H.CheckDate, dbo.ShortCheckNumber(H.CheckNumber) AS CheckNumber, H.EMNAMELASTFIRST AS Employee,
  RTRIM(H.EmployeeKey) AS EmployeeKey, V.Counts * (H.GROSS - V.Advance) AS Gross,
  V.Counts * H.TAXFEDERAL AS FederalTaxes,
  V.Counts * (H.TAXSTATE + H.TAXLOCAL + H.TAXWC) AS StateTaxes, V.Counts * (H.DEDUCTIONS - V.Advance) AS Deductions,
  V.Counts * H.CheckAmount AS Net,
  V.Counts
    * (SELECT SUM(D.Amount)
      FROM dbo.PRHistDed D
      WHERE D.PRHistoryKey = H.PRHistoryKey AND D.Responsible = 'M') AS Employer,
  ISNULL('VOID ' + CONVERT(char(8), H.VOIDDATETIME, 1), '') AS Remark
FROM dbo.PRHist H
CROSS APPLY (SELECT CASE WHEN H.VOIDDATETIME IS NULL THEN 1 ELSE 0 END AS Counts,
    ISNULL((SELECT SUM(A.Amount) FROM dbo.PR_ADVANCE A WHERE A.PRHistoryKey = H.PRHistoryKey), 0) AS Advance) V
LEFT JOIN dbo.RPT_COMPANY G ON G.PRTaxGroupKey = H.PRTaxGroupKey
WHERE H.CheckDate >= @from
  AND H.CheckDate < DATEADD(day, 1, @to)
  AND (@company = '(ALL)' OR H.PRTaxGroupKey = @company)
  AND (H.BranchKey IS NULL OR H.BranchKey IN (SELECT BranchKey FROM dbo.RPT_BRANCH))
ORDER BY G.Company, H.CheckDate, H.EMNAMELASTFIRST, H.PRHistoryKey
GO
