IF OBJECT_ID('dbo.AP_BATCH_APPROVE', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_BATCH_APPROVE
GO
-- Books a batch of payables. Payments by computer are released for printing instead: each is booked when its check is
-- out.
CREATE PROCEDURE dbo.AP_BATCH_APPROVE @batch int AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @refusal nvarchar(200)
SELECT document_id INTO #posting FROM dbo.AP_PENDING_DOCUMENT WHERE batch_id = @batch
SELECT @refusal = MIN(R.Refusal)
FROM dbo.AP_PENDING_DOCUMENT D
CROSS APPLY (SELECT
    CASE
      WHEN D.document_type NOT IN ('PYC') AND dbo.IsPeriodClosed(D.TAX_GROUP, D.document_date, 'AP') = 1
        THEN 'The payables period for document ' + RTRIM(D.document_id) + ' is closed.'
      WHEN D.document_type <> 'PYC'
        AND EXISTS (SELECT * FROM dbo.AP_PENDING_APPLY A
          JOIN dbo.AP_DOCUMENT P ON P.document_id IN (A.applied_document_id, A.from_document_id)
          WHERE A.document_id = D.document_id AND dbo.IsPeriodClosed(P.tax_group, A.applied_date, 'AP') = 1)
        THEN 'Document ' + RTRIM(D.document_id) + ' pays another company''s, whose payables period is closed.'
      WHEN D.document_type = 'PYM'
        AND dbo.IsPeriodClosed(dbo.CheckbookCompany(D.pay_checkbook), D.document_date, 'GL') = 1
        THEN 'The ledger of the company that checkbook ' + D.pay_checkbook + ' belongs to is closed for that date.'
      WHEN D.document_type = 'PYM'
        AND D.document_number NOT LIKE '%[^0-9]%'
        AND EXISTS (SELECT * FROM dbo.CHECKBOOK_NUMBER N
          WHERE N.CheckbookKey = D.pay_checkbook
            AND N.Kind = 'CHECKS'
            AND N.IsVoid = 0 -- or the same check was entered wrongly before
            AND N.CheckNumber = RIGHT(REPLICATE('0', 15) + RTRIM(D.document_number), 15))
        THEN 'Check number ' + RTRIM(D.document_number) + ' has already been used in checkbook ' + D.pay_checkbook + '.'
      WHEN D.document_type IN ('INV', 'DRM', 'CRM')
        AND D.Amount <> (SELECT ISNULL(SUM(X.Amount), 0)
          FROM dbo.AP_PENDING_DOCUMENT_DETAIL X
          WHERE X.document_id = D.document_id)
        THEN 'The lines of document ' + RTRIM(D.document_id) + ' don''t add up to its amount.'
      WHEN EXISTS (SELECT *
        FROM (SELECT D.branch_id
          UNION ALL
          SELECT branch_id
          FROM dbo.AP_PENDING_DOCUMENT_DETAIL
          WHERE document_id = D.document_id) X
        WHERE X.branch_id > '' AND X.branch_id NOT IN (SELECT Branch_ID FROM dbo.CFG_BranchProfile))
        THEN 'A branch of document ' + RTRIM(D.document_id) + ' no longer exists.'
    END AS Refusal) R
WHERE D.batch_id = @batch
IF @refusal IS NOT NULL
BEGIN
  RAISERROR ('%s', 16, 1, @refusal)
  RETURN
END
BEGIN TRANSACTION
UPDATE dbo.Batch
SET Status = CASE Type WHEN 'AP-PAY-COMPUTER' THEN 'A' ELSE 'C' END, ApprovedUser = dbo.CurrentUserKey(),
  ApprovedDateTime = GETDATE()
WHERE BatchKey = @batch AND Type LIKE 'AP-%' AND Status = 'O'
IF @@ROWCOUNT = 0
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('This batch has since been approved or deleted.', 16, 1)
  RETURN
END
IF EXISTS (SELECT * FROM dbo.Batch WHERE BatchKey = @batch AND Status = 'C') EXEC dbo.AP_DOCUMENT_POST @batch
COMMIT TRANSACTION
GO
