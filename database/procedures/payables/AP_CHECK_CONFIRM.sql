IF OBJECT_ID('dbo.AP_CHECK_CONFIRM', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_CHECK_CONFIRM
GO
-- A numbered payment is out: it is booked. It exists on paper, so a closed period only moves it to the next open day.
CREATE PROCEDURE dbo.AP_CHECK_CONFIRM @document int, @checkbook nvarchar(20), @number nvarchar(15) AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
DECLARE @batch int, @date datetime, @group nvarchar(15)
BEGIN TRANSACTION
UPDATE D SET pay_checkbook = @checkbook, pay_check_number = CONVERT(int, @number)
FROM dbo.AP_PENDING_DOCUMENT D
JOIN dbo.AP_PENDING_CHECK_NUMBERS N ON N.document_id = D.document_id AND N.checkout_spid = @@SPID
WHERE D.document_id = @document AND D.document_type = 'PYC'
IF @@ROWCOUNT = 0
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('This payment has already been recorded, or its number was given to someone else.', 16, 1)
  RETURN
END
SELECT @batch = batch_id, @date = document_date, @group = TAX_GROUP
FROM dbo.AP_PENDING_DOCUMENT
WHERE document_id = @document
WHILE dbo.IsPeriodClosed(@group, @date, 'AP') = 1
  OR dbo.IsPeriodClosed(dbo.CheckbookCompany(@checkbook), @date, 'GL') = 1
  OR EXISTS (SELECT * FROM dbo.AP_PENDING_APPLY A
    JOIN dbo.AP_DOCUMENT P ON P.document_id = A.applied_document_id
    WHERE A.document_id = @document AND dbo.IsPeriodClosed(P.tax_group, @date, 'AP') = 1)
  SET @date = DATEADD(day, 1, @date)
UPDATE dbo.AP_PENDING_DOCUMENT SET document_date = @date WHERE document_id = @document
SELECT @document AS document_id INTO #posting
EXEC dbo.AP_DOCUMENT_POST @batch
DELETE dbo.AP_PENDING_CHECK_NUMBERS WHERE document_id = @document
IF NOT EXISTS (SELECT * FROM dbo.AP_PENDING_DOCUMENT WHERE batch_id = @batch)
  UPDATE dbo.Batch
  SET Status = 'C'
  WHERE BatchKey = @batch
COMMIT TRANSACTION
GO
