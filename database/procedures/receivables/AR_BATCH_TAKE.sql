IF OBJECT_ID('dbo.AR_BATCH_TAKE', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_BATCH_TAKE
GO
-- Closes an open batch of receivables for its approval, whose own transaction takes this back if it fails. The caller's
-- #pending holds tax_group and document_date of what waits in it and of what that pays. Refuses, and answers 1, when
-- somebody else was faster or the books of one of its documents' companies are closed on their day.
CREATE PROCEDURE dbo.AR_BATCH_TAKE @batch int, @type nvarchar(20) AS
SET NOCOUNT ON
IF EXISTS (SELECT * FROM #pending WHERE dbo.IsPeriodClosed(tax_group, document_date, 'AR') = 1)
BEGIN
  RAISERROR
    ('The receivables period for one of these documents is closed. Please change the date of the document first.', 16,
    1)
  RETURN 1
END
UPDATE dbo.Batch SET Status = 'C', ApprovedUser = dbo.CurrentUserKey(), ApprovedDateTime = GETDATE()
WHERE BatchKey = @batch AND Type = @type AND Status = 'O'
IF @@ROWCOUNT = 1 RETURN 0
RAISERROR ('This batch has since been approved or deleted.', 16, 1)
RETURN 1
GO
