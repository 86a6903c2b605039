IF OBJECT_ID('dbo.GRID_GL_PENDING_BATCH', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_PENDING_BATCH
GO
-- Ledger batches that are not posted; on request also so many of those posted last.
CREATE PROCEDURE dbo.GRID_GL_PENDING_BATCH @sort nvarchar(100) = '1 DESC', @user nvarchar(36) = NULL, @posted int = 0,
  @count int = 100 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT B.batch_id AS [Batch ID], B.Description, B.Status + ' - ' + S.Description AS Status,
  CONVERT(nvarchar(30), B.Source) AS Source, B.Owner_User AS Owner, B.Corporation, ISNULL(T.Debit, 0) AS [Total Amount],
  B.approved_user AS [Approved By],
  CASE WHEN dbo.UnbalancedJournal(B.batch_id) IS NULL THEN 'Yes' ELSE 'No' END AS [Debit/Credit Balance],
  B.create_timestamp AS Created
INTO #rows
FROM dbo.GL_PENDING_BATCH B
LEFT JOIN dbo.GL_BATCH_STATUS S ON S.Code = B.Status
OUTER APPLY (SELECT SUM(X.dr_amount) AS Debit
  FROM dbo.GL_PENDING_JOURNAL J JOIN dbo.GL_PENDING_TRANSACTION X ON X.journal_id = J.journal_id
  WHERE J.batch_id = B.batch_id) T
WHERE @user IS NULL OR B.Owner_User = @user
UNION ALL
SELECT P.batch_id, P.Description, 'Posted', P.Source, P.Owner_User, P.Corporation, P.control_total, P.approved_user,
  'Yes', P.posted_timestamp
FROM (SELECT *, ROW_NUMBER() OVER (ORDER BY posted_timestamp DESC, batch_id DESC) AS Place FROM dbo.GL_BATCH
  WHERE @user IS NULL OR Owner_User = @user) P
WHERE @posted = 1 AND P.Place <= @count
UPDATE #rows
SET Source = Source + CASE Source WHEN 'GLM' THEN ' Manual' WHEN 'GLR' THEN ' Reversing' WHEN 'PR' THEN ' Payroll'
  WHEN 'AR' THEN ' Receivables' WHEN 'AP' THEN ' Payables' WHEN 'CM' THEN ' Banking' WHEN 'CLOSE' THEN ' Year End'
  ELSE '' END
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
