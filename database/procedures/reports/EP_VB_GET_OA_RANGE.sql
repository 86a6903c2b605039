IF OBJECT_ID('dbo.EP_VB_GET_OA_RANGE', 'P') IS NOT NULL DROP PROCEDURE dbo.EP_VB_GET_OA_RANGE
GO
-- Assignments that start in a period, its ends included.
CREATE PROCEDURE dbo.EP_VB_GET_OA_RANGE @from datetime, @to datetime AS
SET NOCOUNT ON
SELECT Assignment_ID
FROM dbo.OrderAssignment
WHERE Start_DateTime >= @from AND Start_DateTime <= @to
ORDER BY Start_DateTime, Assignment_ID
GO
