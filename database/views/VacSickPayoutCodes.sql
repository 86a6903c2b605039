IF OBJECT_ID('dbo.VacSickPayoutCodes', 'V') IS NOT NULL DROP VIEW dbo.VacSickPayoutCodes
GO
-- Pay codes by which vacation and sick leave are paid out.
CREATE VIEW dbo.VacSickPayoutCodes AS
SELECT Code, Description, IsDefault
FROM dbo.CodePayBill
WHERE EarningsType = 'MSC'
GO
