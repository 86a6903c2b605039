IF OBJECT_ID('dbo.PR_HEALTH_COST_PERSON', 'V') IS NOT NULL DROP VIEW dbo.PR_HEALTH_COST_PERSON
GO
-- Whose health costs were read from a file. It names the social security number or the employee, and spreadsheets leave
-- out the zeros that both begin with.
CREATE VIEW dbo.PR_HEALTH_COST_PERSON AS
SELECT C.CostKey, C.Amount, R.Employee_ID
FROM dbo.PR_HEALTH_COST C
JOIN dbo.EmployeePRMaster R ON R.SocialSecurityNumber = RIGHT('00000000' + REPLACE(C.Value1, '-', ''), 9)
UNION
SELECT C.CostKey, C.Amount, R.Employee_ID
FROM dbo.PR_HEALTH_COST C
JOIN dbo.EmployeePRMaster R ON R.Employee_ID = RIGHT('0000000' + C.Value1, 8)
WHERE LEN(C.Value1) <= 8
GO
