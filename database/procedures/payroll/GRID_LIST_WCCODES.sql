IF OBJECT_ID('dbo.GRID_LIST_WCCODES', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_WCCODES
GO
-- Workers' compensation codes with their ledger accounts.
CREATE PROCEDURE dbo.GRID_LIST_WCCODES @sort nvarchar(100) = '1' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT WCCode AS Code, Description50 AS Description, wc_expense_account AS [Expense Account],
  wc_expense_subaccount AS [Expense Subaccount],
  wc_payable_account AS [Payable Account], wc_payable_subaccount AS [Payable Subaccount], CalculationState AS State,
  CONVERT(int, IsVisible) AS Visible
INTO #rows FROM dbo.WCCode
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
