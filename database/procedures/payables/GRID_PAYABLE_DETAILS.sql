IF OBJECT_ID('dbo.GRID_PAYABLE_DETAILS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_PAYABLE_DETAILS
GO
-- How a payables document is split, and what paid it.
CREATE PROCEDURE dbo.GRID_PAYABLE_DETAILS @sort nvarchar(100) = '1', @document int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT COALESCE(C.Description, P.Description50, CASE WHEN D.TimecardDetailKey > 0 THEN 'Timecards' END, 'Line') AS Line,
  B.Branch_Name AS Branch, D.Amount, CONVERT(datetime, NULL) AS Date
INTO #rows
FROM dbo.AP_DOCUMENT_DETAIL D
LEFT JOIN dbo.GL_CHECKBOOK_CATEGORY C ON C.Code = D.Category
LEFT JOIN dbo.PRHistDed X ON X.DeductionItemKey = D.pr_deduction_item_id
LEFT JOIN dbo.PR_DEDUCTION P ON P.DeductionKey = X.DeductionKey
LEFT JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = D.branch_id
WHERE D.document_id = @document
UNION ALL
SELECT
  CASE
    WHEN ISNULL(A.from_document_id, A.document_id) = @document
      THEN 'Paid document ' + CONVERT(nvarchar(12), A.applied_document_id)
    ELSE 'Paid by document ' + CONVERT(nvarchar(12), ISNULL(A.from_document_id, A.document_id))
  END,
  '', A.Amount, A.applied_date
FROM dbo.AP_APPLY A
WHERE @document IN (ISNULL(A.from_document_id, A.document_id), A.applied_document_id)
UNION ALL
SELECT 'Discount', '', discount_amount, applied_date
FROM dbo.AP_APPLY
WHERE applied_document_id = @document AND discount_amount <> 0
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
