IF OBJECT_ID('dbo.JexEXP_AP_ResetBatchList', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEXP_AP_ResetBatchList
GO
-- The payments to vendors of some batches (keys with commas between them) are to go out in a new file: the bank has not
-- taken their old one. What it took back already stays as it is. A file that has no payment left gives back its trials
-- of new accounts and its reversals as well.
CREATE PROCEDURE dbo.JexEXP_AP_ResetBatchList @batches nvarchar(max), @checkbook nvarchar(20) = NULL AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
SET @batches = ',' + REPLACE(@batches, ' ', '') + ','
SELECT A.DOCUMENT_ID, A.ACHTRANBATCHKEY INTO #sent
FROM dbo.VENDORACH A
JOIN dbo.AP_DOCUMENT D ON D.document_id = A.DOCUMENT_ID
WHERE A.ACHTRANBATCHKEY IS NOT NULL AND A.VoidTranBatchKey IS NULL
  AND D.pay_checkbook = ISNULL(@checkbook, D.pay_checkbook)
  AND @batches LIKE '%,' + CONVERT(nvarchar(12), A.Batch_id) + ',%'
BEGIN TRANSACTION
UPDATE A SET ACHTRANBATCHKEY = NULL FROM dbo.VENDORACH A JOIN #sent S ON S.DOCUMENT_ID = A.DOCUMENT_ID
DELETE S FROM #sent S JOIN dbo.VENDORACH A ON A.ACHTRANBATCHKEY = S.ACHTRANBATCHKEY
UPDATE dbo.VENDORACH SET VoidTranBatchKey = NULL WHERE VoidTranBatchKey IN (SELECT ACHTRANBATCHKEY FROM #sent)
UPDATE dbo.VendorAffiliated SET ACH_PrenoteBatchKey = NULL
WHERE ACH_PrenoteBatchKey IN (SELECT ACHTRANBATCHKEY FROM #sent)
COMMIT TRANSACTION
GO
