IF OBJECT_ID('dbo.REGISTER_PAYMENT', 'V') IS NOT NULL DROP VIEW dbo.REGISTER_PAYMENT
GO
-- What banks need of the payments of paychecks: who balances a checkbook may have no right to payroll, and still writes
-- what the bank has paid.
CREATE VIEW dbo.REGISTER_PAYMENT AS
SELECT PRPaidKey, CheckRegisterKey, CHECKMETHOD, PayAmount, ReconcileStatus, VoidReconcileStatus FROM dbo.PRHistPaid
GO
