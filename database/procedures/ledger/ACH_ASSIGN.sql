IF OBJECT_ID('dbo.ACH_ASSIGN', 'P') IS NOT NULL DROP PROCEDURE dbo.ACH_ASSIGN
GO
-- Puts the payments of some batches (keys with commas between them) that no bank file carries yet into a new one. @key
-- is the file's key, the next one without it; 0 comes back when there are no payments. @type: 2 direct deposit,
-- 3 paycard, 4 vendors. Trials of new accounts and payments that were sent and are void now go with them, or alone as
-- batch 0; a void that comes too late for a file gets the file's key 0, for nobody asks the bank that way any more.
CREATE PROCEDURE dbo.ACH_ASSIGN @type int, @batches nvarchar(max), @checkbook nvarchar(20), @prenotes int,
  @funds datetime, @key int OUTPUT AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @count int
SET @batches = ',' + REPLACE(@batches, ' ', '') + ','
IF @key IS NULL
BEGIN
  SELECT 0 AS value INTO #key
  DELETE #key
  INSERT INTO #key EXEC dbo.NEXTKEYINTEGER 'ACH'
  SELECT @key = value FROM #key
END
BEGIN TRANSACTION
IF @type = 4
BEGIN
  UPDATE A SET ACHTRANBATCHKEY = @key, BankRTN = V.ACH_BankRTN, AccountNumber = V.ACH_AccountNumber,
    BankAccountType = V.ACH_BankAccountType
  FROM dbo.VENDORACH A
  JOIN dbo.AP_DOCUMENT D ON D.document_id = A.DOCUMENT_ID
  JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID
  WHERE A.ACHTRANBATCHKEY IS NULL AND D.VoidDate IS NULL AND D.pay_checkbook = @checkbook
    AND @batches LIKE '%,' + CONVERT(nvarchar(12), A.Batch_id) + ',%'
  SET @count = @@ROWCOUNT
  UPDATE dbo.VENDORACH SET VoidTranBatchKey = 0
  WHERE DOCUMENT_ID IN (SELECT PaymentKey FROM dbo.PaymentsToReverse(@type, @checkbook) WHERE InTime = 0)
  UPDATE dbo.VENDORACH SET VoidTranBatchKey = @key
  WHERE DOCUMENT_ID IN (SELECT PaymentKey FROM dbo.PaymentsToReverse(@type, @checkbook))
  SET @count = @count + @@ROWCOUNT
  UPDATE dbo.VendorAffiliated SET ACH_PrenoteBatchKey = @key
  WHERE (@prenotes = 1 OR @count = 0 AND @batches = ',0,')
    AND ACH_Activated = 1 AND ACH_Prenote = 1 AND ACH_PrenoteBatchKey IS NULL
END
ELSE
BEGIN
  UPDATE P SET DDTRANBATCHKEY = CASE @type WHEN 2 THEN @key END, PCTRANBATCHKEY = CASE @type WHEN 3 THEN @key END
  FROM dbo.PRHistPaid P JOIN dbo.PRHist H ON H.PRHistoryKey = P.PRHistoryKey
  WHERE P.CHECKMETHOD = CASE @type WHEN 2 THEN 'D' ELSE 'PC' END AND P.DDTRANBATCHKEY IS NULL
    AND P.PCTRANBATCHKEY IS NULL AND H.VOIDDATETIME IS NULL AND H.CheckbookKey = @checkbook
    AND (P.PayAmount > 0 OR P.DDPRENOTEAMOUNT > 0)
    AND (@batches LIKE '%,' + CONVERT(nvarchar(12), H.BatchKey) + ',%' OR @prenotes = 1 AND P.DDPRENOTEAMOUNT > 0)
  SET @count = @@ROWCOUNT
  UPDATE dbo.PRHistPaid SET VoidTranBatchKey = 0
  WHERE PRPaidKey IN (SELECT PaymentKey FROM dbo.PaymentsToReverse(@type, @checkbook) WHERE InTime = 0)
  UPDATE dbo.PRHistPaid SET VoidTranBatchKey = @key
  WHERE PRPaidKey IN (SELECT PaymentKey FROM dbo.PaymentsToReverse(@type, @checkbook))
END
SET @count = @count + @@ROWCOUNT
IF @count > 0
  INSERT INTO dbo.ACH_FILE (ACHBatchKey, PayType, CheckbookKey, FundsDate, CreateUser)
  VALUES (@key, @type, @checkbook, @funds, dbo.CurrentUserKey())
COMMIT TRANSACTION
IF @count = 0 SET @key = 0
GO
