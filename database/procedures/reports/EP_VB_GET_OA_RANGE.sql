IF OBJECT_ID('dbo.EP_VB_GET_OA_RANGE', 'P') IS NOT NULL DROP PROCEDURE dbo.EP_VB_GET_OA_RANGE
GO
-- Assignments that start in a period, its ends included, of the branches that the user may print.
CREATE PROCEDURE dbo.EP_VB_GET_OA_RANGE @from datetime, @to datetime AS
SET NOCOUNT ON
SELECT A.Assignment_ID
FROM dbo.OrderAssignment A
JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
WHERE A.Start_DateTime >= @from AND A.Start_DateTime <= @to
  AND (O.branch_id IS NULL OR O.branch_id IN (SELECT BranchKey FROM dbo.RPT_BRANCH))
ORDER BY A.Start_DateTime, A.Assignment_ID
GO
