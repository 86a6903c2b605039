IF OBJECT_ID('dbo.AR_RESET_INVOICE_CALCULATIONS', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_RESET_INVOICE_CALCULATIONS
GO
-- Takes back all invoice builds that wait for nobody: those that no other living connection has checked out. Answers
-- what was done.
CREATE PROCEDURE dbo.AR_RESET_INVOICE_CALCULATIONS AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
DECLARE @batch int, @count int
SET @count = 0
DECLARE batches CURSOR LOCAL STATIC FOR SELECT BatchKey FROM dbo.Batch B WHERE Type = 'INVOICE-BUILD' AND Status = 'O'
  AND NOT EXISTS (SELECT * FROM dbo.AIM_Batch A
  WHERE A.InvoiceBatchKey = B.BatchKey AND A.ApprovedForBillingSPID <> @@SPID
    AND APPLOCK_TEST('public', 'Connection ' + CONVERT(nvarchar(10), ISNULL(A.ApprovedForBillingSPID, 0)), 'Exclusive',
    'Session') = 0)
OPEN batches
FETCH NEXT FROM batches INTO @batch
WHILE @@FETCH_STATUS = 0
BEGIN
  EXEC dbo.AR_INVOICE_REJECT @batch
  SET @count = @count + 1
  FETCH NEXT FROM batches INTO @batch
END
SELECT CASE @count WHEN 0 THEN 'There were no invoice calculations to reset.'
  WHEN 1 THEN '1 invoice batch was reset. Its timecards can be billed again.'
  ELSE CONVERT(nvarchar(10), @count) + ' invoice batches were reset. Their timecards can be billed again.'
    END AS Message
GO
