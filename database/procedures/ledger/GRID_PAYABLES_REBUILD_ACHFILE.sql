IF OBJECT_ID('dbo.GRID_PAYABLES_REBUILD_ACHFILE', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_PAYABLES_REBUILD_ACHFILE
GO
-- Batches of payments to vendors that a bank file of a checkbook carries, the newest file first.
CREATE PROCEDURE dbo.GRID_PAYABLES_REBUILD_ACHFILE @sort nvarchar(100) = '3 DESC', @checkbook nvarchar(20) = NULL,
  @type int = 4 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 0 AS [Select], MAX(F.CreateDate) AS Created, A.ACHTRANBATCHKEY AS [File Number], A.Batch_id AS [Batch ID],
  MAX(B.Comment) AS Comment, MAX(F.FundsDate) AS [Funds Available], COUNT(*) AS Payments, SUM(-D.Amount) AS Amount
INTO #rows
FROM dbo.VENDORACH A
JOIN dbo.AP_DOCUMENT D ON D.document_id = A.DOCUMENT_ID
JOIN dbo.ACH_FILE F ON F.ACHBatchKey = A.ACHTRANBATCHKEY
LEFT JOIN dbo.Batch B ON B.BatchKey = A.Batch_id
WHERE D.pay_checkbook = @checkbook AND A.VoidTranBatchKey IS NULL
GROUP BY A.ACHTRANBATCHKEY, A.Batch_id
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
