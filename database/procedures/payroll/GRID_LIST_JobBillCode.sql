IF OBJECT_ID('dbo.GRID_LIST_JobBillCode', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_JobBillCode
GO
-- Job titles with their ledger accounts.
CREATE PROCEDURE dbo.GRID_LIST_JobBillCode @sort nvarchar(100) = '1' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Billing_Code AS Code, Billing_Description AS [Job Title], wages_account AS [Wages Account],
  wages_subaccount AS [Wages Subaccount], sales_account AS [Sales Account], sales_subaccount AS [Sales Subaccount],
  CONVERT(int, IsVisible) AS Visible
INTO #rows
FROM dbo.JobBillCode
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
