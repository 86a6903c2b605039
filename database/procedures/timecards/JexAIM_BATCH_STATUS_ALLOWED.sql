IF OBJECT_ID('dbo.JexAIM_BATCH_STATUS_ALLOWED', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_BATCH_STATUS_ALLOWED
GO
-- The states that the payroll (P) or billing (B) side of a batch can be given by hand, the present one included.
CREATE PROCEDURE dbo.JexAIM_BATCH_STATUS_ALLOWED @batch int, @track char(1) AS
SET NOCOUNT ON
DECLARE @now nvarchar(3)
SELECT @now = CASE @track WHEN 'P' THEN PayrollStatus ELSE BillingStatus END FROM dbo.AIM_Batch WHERE BatchKey = @batch
SELECT Code, Description
FROM dbo.CodeAIMTransferStatus
WHERE Code = @now OR @now IN ('1', '7', '8') AND Code = '0' OR @now = '7' AND Code = '1'
ORDER BY CONVERT(int, Code)
GO
