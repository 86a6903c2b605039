IF OBJECT_ID('dbo.PR_BUILD_TAX_ENGINE_ALSO_TAXED', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_TAX_ENGINE_ALSO_TAXED
GO
-- What is taken before taxes and bears some states' and places' taxes all the same, by timecard line. Savings, such as
-- a 401(k), are told from benefits of a cafeteria plan by social security, which only savings bear, and a health savings
-- account by its box 12W of the W-2.
CREATE PROCEDURE dbo.PR_BUILD_TAX_ENGINE_ALSO_TAXED AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
SELECT P.EmployeeKey, T.DeductionKey, T.Classification, T.TaxesSavings, T.TaxesBenefits, T.TaxesHealthSavings
INTO #taxed
FROM dbo.PR_DEDUCTION T
JOIN (SELECT EMPLOYEE_ID AS EmployeeKey, StateCode AS Tax
  FROM dbo.EmployeePRState
  WHERE EMPLOYEE_ID IN (SELECT EmployeeKey FROM dbo.PR_WORK_BUILD_DEDUCTION)
  UNION
  SELECT EMPLOYEE_ID, LocalCode
  FROM dbo.EmployeePRLocal
  WHERE EMPLOYEE_ID IN (SELECT EmployeeKey FROM dbo.PR_WORK_BUILD_DEDUCTION)) P ON P.Tax = T.DeductionKey
WHERE 1 IN (T.TaxesSavings, T.TaxesBenefits, T.TaxesHealthSavings)
CREATE INDEX IX_taxed ON #taxed (EmployeeKey)
SELECT W.TimecardDetailKey, T.DeductionKey AS Tax, CONVERT(bigint, SUM(W.Amount) * 100) AS Cents
FROM dbo.PR_WORK_BUILD_DEDUCTION W
JOIN #taxed T ON T.EmployeeKey = W.EmployeeKey
JOIN dbo.PR_DEDUCTION K ON K.DeductionKey = W.DeductionKey
WHERE 1 IN (CASE K.IsPretaxOASDI WHEN 0 THEN T.TaxesSavings ELSE T.TaxesBenefits END,
    CASE WHEN K.W2Box LIKE '12%W' OR K.W2Box LIKE '12%' AND K.W2Label = 'W' THEN T.TaxesHealthSavings END)
  AND 1 =
    CASE T.Classification
      WHEN 'S' THEN K.IsPretaxSIT
      WHEN 'LC' THEN K.IsPretaxCITY
      WHEN 'LN' THEN K.IsPretaxCOUNTY
      WHEN 'LS' THEN K.IsPretaxSCHOOL
      ELSE K.IsPretaxLO
    END
GROUP BY W.TimecardDetailKey, T.DeductionKey
GO
