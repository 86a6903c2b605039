IF OBJECT_ID('dbo.PR_ADVANCE_CODE', 'V') IS NOT NULL DROP VIEW dbo.PR_ADVANCE_CODE
GO
-- The codes for payroll advances: the earning (E) that lifts a net pay below zero, and the deduction (D) that takes it
-- back.
CREATE VIEW dbo.PR_ADVANCE_CODE AS
SELECT 'E' AS Kind, Code
FROM dbo.CodePayBill
WHERE Code = (SELECT ValueString FROM dbo.JexSysConfig WHERE ConfigKey = 'Korvel\Brevane\PRAdvanceEarningCode')
UNION ALL SELECT 'D', DeductionKey
FROM dbo.PR_DEDUCTION
WHERE DeductionKey = (SELECT ValueString FROM dbo.JexSysConfig
  WHERE ConfigKey = 'Korvel\Brevane\PRAdvanceDeductionCode')
GO
