IF OBJECT_ID('dbo.PR_ADVANCE', 'V') IS NOT NULL DROP VIEW dbo.PR_ADVANCE
GO
-- Advances: what was added to a check that would have been below zero. Nobody has earned that money, so it is taken
-- back as arrears, whatever limits the deduction has, and stays an advance when the rest is given up.
CREATE VIEW dbo.PR_ADVANCE AS
SELECT A.ArrearsKey, A.EmployeeKey, A.PRTaxGroupKey, A.PRHistoryKey, L.Amount
FROM dbo.PR_DEDUCTION_EMPLOYEE_ARREARS A
JOIN dbo.PR_ADVANCE_CODE D ON D.Kind = 'D' AND D.Code = A.DeductionKey
JOIN dbo.PRHistEarn L ON L.PRHistoryKey = A.PRHistoryKey AND L.WEEKENDING = A.WeekEnding
JOIN dbo.PR_ADVANCE_CODE E ON E.Kind = 'E' AND E.Code = L.EARNINGSKEY
GO
