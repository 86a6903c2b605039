IF OBJECT_ID('dbo.AP_GENERATE_CHECK_NUMBERS', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_GENERATE_CHECK_NUMBERS
GO
-- Gives the payments of a batch and company their numbers from @first on, for this connection, and answers the number
-- that follows. @mode: 1 checks, 2 payments by bank file. Nothing is final before AP_CHECK_CONFIRM. Who is on hold
-- since the batch was approved waits.
CREATE PROCEDURE dbo.AP_GENERATE_CHECK_NUMBERS @batch int, @group nvarchar(15), @checkbook nvarchar(20), @first int,
  @sort nvarchar(10), @mode int AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
DECLARE @count int
BEGIN TRANSACTION
UPDATE dbo.Batch SET Status = Status WHERE BatchKey = @batch -- one after the other
DELETE N
FROM dbo.AP_PENDING_CHECK_NUMBERS N
WHERE N.checkout_spid = @@SPID
  AND N.document_id IN (SELECT document_id FROM dbo.AP_PENDING_DOCUMENT WHERE batch_id = @batch AND TAX_GROUP = @group)
  OR N.checkout_spid <> @@SPID
  AND APPLOCK_TEST('public', 'Connection ' + CONVERT(nvarchar(10), N.checkout_spid), 'Exclusive', 'Session') = 1
INSERT INTO dbo.AP_PENDING_CHECK_NUMBERS (checkout_spid, document_id, checkbook_id, check_number)
SELECT @@SPID, D.document_id, @checkbook, @first - 1 + ROW_NUMBER() OVER (ORDER BY V.Vendor_Name, D.document_id)
FROM dbo.AP_PENDING_DOCUMENT D
JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID AND V.on_hold = 0
JOIN dbo.Batch B ON B.BatchKey = D.batch_id AND B.Status = 'A'
WHERE D.batch_id = @batch AND D.TAX_GROUP = @group AND D.document_type = 'PYC'
  AND CASE WHEN V.ACH_Activated = 1 AND V.ACH_Prenote = 0 THEN 1 ELSE 0 END = CASE @mode WHEN 2 THEN 1 ELSE 0 END
  AND NOT EXISTS (SELECT * FROM dbo.AP_PENDING_CHECK_NUMBERS N WHERE N.document_id = D.document_id)
SET @count = @@ROWCOUNT
COMMIT TRANSACTION
SELECT @first + @count AS NextNumber
GO
