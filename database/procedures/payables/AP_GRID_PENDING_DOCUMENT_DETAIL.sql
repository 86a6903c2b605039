IF OBJECT_ID('dbo.AP_GRID_PENDING_DOCUMENT_DETAIL', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_GRID_PENDING_DOCUMENT_DETAIL
GO
-- How an open payables document is split over categories and branches.
CREATE PROCEDURE dbo.AP_GRID_PENDING_DOCUMENT_DETAIL @sort nvarchar(100) = '1', @document int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT C.Description AS Category, RTRIM(D.branch_id) + ' - ' + B.Branch_Name AS Branch, D.Amount,
  P.Description AS Department, D.Category AS CategoryCode, G.corporation AS CorporationCode,
  B.department AS DepartmentCode, D.reserve_id
INTO #rows
FROM dbo.AP_PENDING_DOCUMENT_DETAIL D
LEFT JOIN dbo.GL_CHECKBOOK_CATEGORY C ON C.Code = D.Category
LEFT JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = D.branch_id
LEFT JOIN dbo.GL_DEPARTMENT P ON P.Department = B.department
LEFT JOIN dbo.PR_TAX_GROUP G ON G.PRTaxGroupKey = B.PRTaxGroupKey
WHERE D.document_id = @document
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
