IF OBJECT_ID('dbo.PaymentsToReverse') IS NOT NULL DROP FUNCTION dbo.PaymentsToReverse
GO
-- Payments that went to the bank in a file and are void since, if the checkbook's bank takes reversals. The next file
-- asks those back that are InTime: within five banking days after the money was there. @type: 2 direct deposit,
-- 3 paycard, 4 vendors; the key is that of PRHistPaid or of VENDORACH. Who may not see pay gets the check's number
-- for a name.
CREATE FUNCTION dbo.PaymentsToReverse (@type int, @checkbook nvarchar(20)) RETURNS TABLE AS RETURN (
SELECT V.PaymentKey, V.Name, V.Day, V.Amount, V.ACHBatchKey,
  CASE WHEN F.FundsDate >= DATEADD(day, -7, CONVERT(date, GETDATE())) THEN 1 ELSE 0 END AS InTime
FROM dbo.GL_CHECKBOOK K
CROSS APPLY (
  SELECT P.PRPaidKey AS PaymentKey,
    CASE IS_MEMBER('KORVEL_NOPAY') WHEN 1 THEN 'Paycheck ' + dbo.ShortCheckNumber(H.CheckNumber)
      ELSE H.EMNAMEFIRSTLAST END AS Name, H.VOIDDATETIME AS Day, P.PayAmount AS Amount,
    ISNULL(P.DDTRANBATCHKEY, P.PCTRANBATCHKEY) AS ACHBatchKey
  FROM dbo.PRHist H
  JOIN dbo.PRHistPaid P ON P.PRHistoryKey = H.PRHistoryKey AND P.CHECKMETHOD = CASE @type WHEN 2 THEN 'D' ELSE 'PC' END
  WHERE @type < 4 AND H.CheckbookKey = K.CheckbookKey AND H.VOIDDATETIME IS NOT NULL AND P.PayAmount > 0
    AND P.VoidTranBatchKey IS NULL
  UNION ALL
  SELECT A.DOCUMENT_ID, T.Vendor_Name, D.VoidDate, -D.Amount, A.ACHTRANBATCHKEY
  FROM dbo.AP_DOCUMENT D
  JOIN dbo.VENDORACH A ON A.DOCUMENT_ID = D.document_id
  JOIN dbo.VendorAffiliated T ON T.Vendor_ID = D.Vendor_ID
  WHERE @type = 4 AND D.pay_checkbook = K.CheckbookKey AND D.VoidDate IS NOT NULL AND A.VoidTranBatchKey IS NULL) V
LEFT JOIN dbo.ACH_FILE F ON F.ACHBatchKey = V.ACHBatchKey
WHERE V.ACHBatchKey > 0 AND K.CheckbookKey = @checkbook AND K.IncludeVoids = 1
  AND V.Day >= ISNULL(K.IncludeVoidsAfterDate, '19000101')
)
GO
