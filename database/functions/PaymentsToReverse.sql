IF OBJECT_ID('dbo.PaymentsToReverse') IS NOT NULL DROP FUNCTION dbo.PaymentsToReverse
GO
-- Payments that went to the bank in a file and are void since: the next file asks them back, if the checkbook's bank
-- takes that. @type: 2 direct deposit, 3 paycard, 4 vendors; the key is that of PRHistPaid or of VENDORACH.
CREATE FUNCTION dbo.PaymentsToReverse (@type int, @checkbook nvarchar(20)) RETURNS TABLE AS RETURN (
SELECT P.PRPaidKey AS PaymentKey, H.VOIDDATETIME AS Day, P.PayAmount AS Amount
FROM dbo.GL_CHECKBOOK K
JOIN dbo.PRHist H ON H.CheckbookKey = K.CheckbookKey AND H.VOIDDATETIME >= ISNULL(K.IncludeVoidsAfterDate, '19000101')
JOIN dbo.PRHistPaid P ON P.PRHistoryKey = H.PRHistoryKey AND P.CHECKMETHOD = CASE @type WHEN 2 THEN 'D' ELSE 'PC' END
WHERE @type < 4 AND K.CheckbookKey = @checkbook AND K.IncludeVoids = 1 AND P.PayAmount > 0
  AND ISNULL(P.DDTRANBATCHKEY, P.PCTRANBATCHKEY) IS NOT NULL AND P.VoidTranBatchKey IS NULL
UNION ALL
SELECT A.DOCUMENT_ID, D.VoidDate, -D.Amount
FROM dbo.GL_CHECKBOOK K
JOIN dbo.AP_DOCUMENT D ON D.pay_checkbook = K.CheckbookKey AND D.VoidDate >= ISNULL(K.IncludeVoidsAfterDate, '19000101')
JOIN dbo.VENDORACH A ON A.DOCUMENT_ID = D.document_id
WHERE @type = 4 AND K.CheckbookKey = @checkbook AND K.IncludeVoids = 1
  AND A.ACHTRANBATCHKEY IS NOT NULL AND A.VoidTranBatchKey IS NULL
)
GO
