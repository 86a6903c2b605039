IF OBJECT_ID('dbo.GRID_AR_UNAPPLIED_PREVIEW', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_AR_UNAPPLIED_PREVIEW
GO
-- The applications of cash in an open batch.
CREATE PROCEDURE dbo.GRID_AR_UNAPPLIED_PREVIEW @sort nvarchar(100) = '1', @batch int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT P.document_id AS [Document ID], P.applied_date AS [Document Date], B.ProfileDescription AS [Billing Profile],
  COUNT(X.ApplyDetailKey) AS Documents, SUM(X.Amount) AS Applied, P.apply_id AS [Apply ID]
INTO #rows
FROM dbo.AR_PENDING_APPLY P
JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = P.document_id
JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = D.BillingProfileKey
LEFT JOIN dbo.AR_PENDING_APPLY_DETAIL X ON X.apply_id = P.apply_id
WHERE P.batch_id = @batch GROUP BY P.document_id, P.applied_date, B.ProfileDescription, P.apply_id
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
