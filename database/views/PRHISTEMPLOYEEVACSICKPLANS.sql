IF OBJECT_ID('dbo.PRHISTEMPLOYEEVACSICKPLANS', 'V') IS NOT NULL DROP VIEW dbo.PRHISTEMPLOYEEVACSICKPLANS
GO
-- Vacation and sick plans of an employee: the present ones, and those with hours.
CREATE VIEW dbo.PRHISTEMPLOYEEVACSICKPLANS AS
SELECT EMPLOYEEKEY, PRTAXGROUPKEY, PLANTYPE, PLANCODE
FROM dbo.PRVACSIC
UNION
SELECT P.Employee_ID, B.PRTaxGroupKey, 'Vacation', P.VacationPlan
FROM dbo.EmployeePRMaster P
JOIN dbo.EmployeeMaster E ON E.Employee_ID = P.Employee_ID
JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = E.branch_id
WHERE P.VacationPlan <> 'NONE'
UNION
SELECT P.Employee_ID, B.PRTaxGroupKey, 'Sick', P.SickPlan
FROM dbo.EmployeePRMaster P
JOIN dbo.EmployeeMaster E ON E.Employee_ID = P.Employee_ID
JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = E.branch_id
WHERE P.SickPlan <> 'NONE'
GO
