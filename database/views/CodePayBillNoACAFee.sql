IF OBJECT_ID('dbo.CodePayBillNoACAFee', 'V') IS NOT NULL DROP VIEW dbo.CodePayBillNoACAFee
GO
-- Pay and bill codes without the fees for health coverage.
CREATE VIEW dbo.CodePayBillNoACAFee AS
SELECT Code, Description, IsDefault
FROM dbo.CodePayBill
WHERE is_aca_fee_related = 0
GO
