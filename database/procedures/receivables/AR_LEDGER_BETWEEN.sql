IF OBJECT_ID('dbo.AR_LEDGER_BETWEEN', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_LEDGER_BETWEEN
GO
-- What a payment or credit has paid may be owed to another company, branch or account: tells the ledger of the caller's
-- #paid_for (document_id, applied_document_id, Amount, Day).
CREATE PROCEDURE dbo.AR_LEDGER_BETWEEN AS
SET NOCOUNT ON SET ARITHABORT ON
SELECT 'AR' AS module, P.BatchKey AS batch_id, RTRIM(F.document_id) AS payer_key,
  RTRIM(F.applied_document_id) AS paid_key, F.Day AS post_date, F.Amount
INTO #settled
FROM #paid_for F
JOIN dbo.AR_DOCUMENT P ON P.DocumentKey = F.document_id
SELECT * INTO #ledger_event FROM dbo.LEDGER_EVENT
EXEC dbo.GL_SUBLEDGER_SETTLE
GO
