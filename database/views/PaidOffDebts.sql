IF OBJECT_ID('dbo.PaidOffDebts', 'V') IS NOT NULL DROP VIEW dbo.PaidOffDebts
GO
-- Deductions of employees that have reached their lifetime limit: nothing more is withheld.
CREATE VIEW dbo.PaidOffDebts AS
SELECT S.PRTaxGroupKey, S.EmployeeKey, S.DeductionKey
FROM dbo.PR_DEDUCTION_EMPLOYEE S
CROSS APPLY (SELECT SUM(Amount) AS Amount
  FROM dbo.Withheld(S.PRTaxGroupKey, S.EmployeeKey, S.DeductionKey, S.DateBegin, S.FormerCheckKey)
  WHERE IsDebt = 1) T
WHERE S.MaximumLTD > 0 AND T.Amount >= S.MaximumLTD
GO
