IF OBJECT_ID('dbo.CopyJobBillRate', 'P') IS NOT NULL DROP PROCEDURE dbo.CopyJobBillRate
GO
-- Gives a branch the rates that another has for a job title, in place of its own.
CREATE PROCEDURE dbo.CopyJobBillRate @source nvarchar(8), @target nvarchar(8), @job nvarchar(10) AS
SET NOCOUNT, XACT_ABORT ON
IF @source = @target
  OR NOT EXISTS (SELECT * FROM dbo.JobBillRate WHERE Branch_ID = @source AND Billing_Code = @job) RETURN
BEGIN TRANSACTION
DELETE dbo.JobBillRate WHERE Branch_ID = @target AND Billing_Code = @job
INSERT INTO dbo.JobBillRate (Branch_ID, Billing_Code, Pay_Rate_A, Pay_Rate_B, Pay_Rate_C, Bill_Rate_A, Bill_Rate_B,
  Bill_Rate_C, WCCode, IsVisible, IsCareer, MarkupRG, MarkupOT, MarkupDT, MarginRG, MarginOT, MarginDT, MarginWARN)
SELECT @target, Billing_Code, Pay_Rate_A, Pay_Rate_B, Pay_Rate_C, Bill_Rate_A, Bill_Rate_B, Bill_Rate_C, WCCode,
  IsVisible, IsCareer, MarkupRG, MarkupOT, MarkupDT, MarginRG, MarginOT, MarginDT, MarginWARN
FROM dbo.JobBillRate
WHERE Branch_ID = @source AND Billing_Code = @job
COMMIT TRANSACTION
GO
