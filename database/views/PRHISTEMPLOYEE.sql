IF OBJECT_ID('dbo.PRHISTEMPLOYEE', 'V') IS NOT NULL DROP VIEW dbo.PRHISTEMPLOYEE
GO
-- Employees with paychecks, void ones too, once for every check: a question for one of them reads that one's checks
-- alone.
CREATE VIEW dbo.PRHISTEMPLOYEE AS
SELECT EmployeeKey FROM dbo.PRHist
GO
