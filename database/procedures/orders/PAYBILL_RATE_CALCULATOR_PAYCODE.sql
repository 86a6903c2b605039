IF OBJECT_ID('dbo.PAYBILL_RATE_CALCULATOR_PAYCODE', 'P') IS NOT NULL DROP PROCEDURE dbo.PAYBILL_RATE_CALCULATOR_PAYCODE
GO
-- The same for the rates of one further pay code.
CREATE PROCEDURE dbo.PAYBILL_RATE_CALCULATOR_PAYCODE @profile char(8), @branch varchar(8), @job varchar(10), @wcCode varchar(10), @vendor char(8), @payCode varchar(10), @pay money, @bill money AS
SET NOCOUNT ON
EXEC dbo.PAYBILL_RATE_CALCULATOR NULL, @profile, @branch, @job, @wcCode, @vendor, @pay, @bill, 0, 0, 0, 0
GO
