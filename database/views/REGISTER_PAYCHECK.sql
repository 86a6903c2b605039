IF OBJECT_ID('dbo.REGISTER_PAYCHECK', 'V') IS NOT NULL DROP VIEW dbo.REGISTER_PAYCHECK
GO
-- What banks need of paychecks, beside REGISTER_PAYMENT.
CREATE VIEW dbo.REGISTER_PAYCHECK AS
SELECT PRHistoryKey, EmployeeKey, BatchKey, CheckbookKey, CheckDate FROM dbo.PRHist
GO
DENY SELECT ON dbo.REGISTER_PAYCHECK (EmployeeKey) TO KORVEL_NOPAY -- the register has the amount
GO
