IF OBJECT_ID('dbo.PAYBILL_RATE_CALCULATOR_PAYCODE', 'P') IS NOT NULL DROP PROCEDURE dbo.PAYBILL_RATE_CALCULATOR_PAYCODE
GO
-- The same for the rates of one further pay code. Miles aren't insured.
CREATE PROCEDURE dbo.PAYBILL_RATE_CALCULATOR_PAYCODE @profile char(8), @branch nvarchar(8), @job nvarchar(10),
  @wcCode nvarchar(10), @vendor char(8), @payCode nvarchar(10), @pay money, @bill money AS
SET NOCOUNT ON
SELECT @wcCode = NULL FROM dbo.CodePayBill WHERE Code = @payCode AND IsSubjectWC = 0
EXEC dbo.PAYBILL_RATE_CALCULATOR NULL, @profile, @branch, @job, @wcCode, @vendor, @pay, @bill, 0, 0, 0, 0
GO
