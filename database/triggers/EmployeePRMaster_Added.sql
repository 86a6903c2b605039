IF OBJECT_ID('dbo.EmployeePRMaster_Added', 'TR') IS NOT NULL DROP TRIGGER dbo.EmployeePRMaster_Added
GO
-- Assignments and payroll need an employee's state tax record. In a state without income tax it is made here: there is
-- nothing to ask.
CREATE TRIGGER dbo.EmployeePRMaster_Added ON dbo.EmployeePRMaster FOR INSERT AS
SET NOCOUNT ON
INSERT INTO dbo.EmployeePRState (EMPLOYEE_ID, StateCode, FilingStatus, IsStateReside)
SELECT E.Employee_ID, D.DeductionKey, 'S', 1
FROM inserted I
JOIN dbo.EmployeeMaster E ON E.Employee_ID = I.Employee_ID
JOIN dbo.PR_DEDUCTION D ON D.DeductionKey = E.StateCode AND D.Classification = 'S' AND D.Step01 = 'ZERO'
WHERE NOT EXISTS (SELECT * FROM dbo.EmployeePRState S WHERE S.EMPLOYEE_ID = E.Employee_ID)
GO
