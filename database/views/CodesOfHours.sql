IF OBJECT_ID('dbo.CodesOfHours', 'V') IS NOT NULL DROP VIEW dbo.CodesOfHours
GO
-- Pay codes whose units are hours, of work or leave: no bonus, expenses or miles, which aren't taxed.
CREATE VIEW dbo.CodesOfHours AS
SELECT Code
FROM dbo.CodePayBill
WHERE IsAmountOnly = 0 AND (EarningsType IN ('RG', 'OT', 'DT') OR IsSubjectFIT = 1)
GO
