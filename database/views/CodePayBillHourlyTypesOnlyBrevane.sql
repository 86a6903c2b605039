IF OBJECT_ID('dbo.CodePayBillHourlyTypesOnlyBrevane', 'V') IS NOT NULL DROP VIEW dbo.CodePayBillHourlyTypesOnlyBrevane
GO
-- Pay and bill codes that count hours.
CREATE VIEW dbo.CodePayBillHourlyTypesOnlyBrevane AS
SELECT Code, Description, IsDefault
FROM dbo.CodePayBill
WHERE EarningsType IN ('RG', 'OT', 'DT')
GO
