IF OBJECT_ID('dbo.GRID_PAYROLL_CREATE_ACHFILE', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_PAYROLL_CREATE_ACHFILE
GO
-- Batches of a checkbook with payments that no bank file carries yet. @type: 2 direct deposit, 3 paycard, 4 vendors.
-- When only voids wait, which go with any file, one row stands for them; so it is with trials of vendors' accounts.
CREATE PROCEDURE dbo.GRID_PAYROLL_CREATE_ACHFILE @sort nvarchar(100) = '4 DESC', @checkbook nvarchar(20) = NULL,
  @type int = 2 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 0 AS [Select], MAX(B.Comment) AS Comment, MIN(X.Date) AS Date, X.BatchKey AS [Batch ID], COUNT(*) AS Payments,
  SUM(X.Amount) AS Amount
INTO #rows
FROM (SELECT H.BatchKey, H.CheckDate AS Date, P.PayAmount AS Amount
  FROM dbo.PRHistPaid P
  JOIN dbo.PRHist H ON H.PRHistoryKey = P.PRHistoryKey
  WHERE @type < 4
    AND P.CHECKMETHOD = CASE @type WHEN 2 THEN 'D' ELSE 'PC' END
    AND P.DDTRANBATCHKEY IS NULL
    AND P.PCTRANBATCHKEY IS NULL
    AND H.VOIDDATETIME IS NULL
    AND H.CheckbookKey = @checkbook
    AND (P.PayAmount > 0 OR P.DDPRENOTEAMOUNT > 0)
  UNION ALL
  SELECT A.Batch_id, D.document_date, -D.Amount
  FROM dbo.VENDORACH A
  JOIN dbo.AP_DOCUMENT D ON D.document_id = A.DOCUMENT_ID
  WHERE @type = 4 AND A.ACHTRANBATCHKEY IS NULL AND D.VoidDate IS NULL AND D.pay_checkbook = @checkbook) X
LEFT JOIN dbo.Batch B ON B.BatchKey = X.BatchKey
GROUP BY X.BatchKey
IF NOT EXISTS (SELECT * FROM #rows)
  INSERT INTO #rows ([Select], Comment, Date, [Batch ID], Payments, Amount)
  SELECT 0, 'New voids of payments already sent', MIN(Day), 0, COUNT(*), -SUM(Amount)
  FROM dbo.PaymentsToReverse(@type, @checkbook)
  WHERE InTime = 1
  HAVING COUNT(*) > 0
IF NOT EXISTS (SELECT * FROM #rows)
  INSERT INTO #rows ([Select], Comment, Date, [Batch ID], Payments, Amount)
  SELECT 0, 'Trials of new accounts', CONVERT(date, GETDATE()), 0, COUNT(*), 0
  FROM dbo.VendorAffiliated
  WHERE @type = 4 AND ACH_Activated = 1 AND ACH_Prenote = 1 AND ACH_PrenoteBatchKey IS NULL
  HAVING COUNT(*) > 0
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
