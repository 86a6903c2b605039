IF OBJECT_ID('dbo.JexAIM_CheckOutBatch', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_CheckOutBatch
GO
-- Takes a batch for a workstation (1) or gives it back (0): 1 = done, 0 = another one has it. One that is no longer
-- connected has nothing.
CREATE PROCEDURE dbo.JexAIM_CheckOutBatch @batch int, @take int, @host int AS
SET NOCOUNT ON
UPDATE dbo.AIM_Batch
SET ApprovedForPayrollSPID = CASE WHEN @take = 1 THEN @host END,
  ApprovedForBillingSPID = CASE WHEN @take = 1 THEN @host END
WHERE BatchKey = @batch
  AND (ISNULL(ApprovedForPayrollSPID, 0) IN (0, @host)
    OR ApprovedForPayrollSPID <> @@SPID
      AND APPLOCK_TEST('public', 'Connection ' + CONVERT(nvarchar(10), ISNULL(ApprovedForPayrollSPID, 0)), 'Exclusive',
        'Session') = 1)
  AND (ISNULL(ApprovedForBillingSPID, 0) IN (0, @host)
    OR ApprovedForBillingSPID <> @@SPID
      AND APPLOCK_TEST('public', 'Connection ' + CONVERT(nvarchar(10), ISNULL(ApprovedForBillingSPID, 0)), 'Exclusive',
        'Session') = 1)
SELECT CASE WHEN @@ROWCOUNT > 0 THEN '1' ELSE '0' END AS IsDone
GO
