IF OBJECT_ID('dbo.ZozuDudidPayslipMakeBatches', 'P') IS NOT NULL DROP PROCEDURE dbo.ZozuDudidPayslipMakeBatches
GO
-- Makes timecard batches of the payslips that this connection has reserved.
CREATE PROCEDURE dbo.ZozuDudidPayslipMakeBatches AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON SET ARITHABORT ON
DECLARE @name nvarchar(50), @isRefused int
SET @name = 'ZozuDudid payslips ' + CONVERT(nvarchar(10), GETDATE(), 101)
SELECT * INTO #hours FROM dbo.TIMECARD_HOURS
BEGIN TRANSACTION
INSERT INTO #hours (LineNumber, AssignmentKey, PayBillCode, Units, WeekEnding, IsApproved)
SELECT PayslipLineKey, AssignmentKey, PayBillCode, Units, dbo.CustomersWeekEnd(WeekEnding), 1
FROM dbo.ZozuDudidPayslip
WHERE checkout_spid = @@SPID AND IsImported = 0
EXEC @isRefused = dbo.TIMECARD_BATCHES_BUILD @name, 'W'
IF @isRefused = 0
  UPDATE P SET IsImported = 1, ImportedKey = H.TimecardKey, checkout_spid = NULL
  FROM dbo.ZozuDudidPayslip P JOIN #hours H ON H.LineNumber = P.PayslipLineKey
COMMIT TRANSACTION
GO
