IF OBJECT_ID('dbo.GRID_AR_PAYMENT_DEPOSIT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_AR_PAYMENT_DEPOSIT
GO
-- Payments of customers that are not deposited yet.
CREATE PROCEDURE dbo.GRID_AR_PAYMENT_DEPOSIT @sort nvarchar(100) = '2,3,4', @checkbook nvarchar(20) = NULL,
  @company nvarchar(15) = NULL, @user nvarchar(36) = '(ALL)' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 0 AS [Select], P.document_date AS [Payment Date], C.Customer_Name AS [Customer Name],
  P.Check_Number AS [Check Number], P.Amount, B.ProfileDescription AS [Billing Profile Description],
  P.create_user AS [Entered By], P.document_id AS [Payment ID]
INTO #rows
FROM dbo.AR_PAYMENT P
LEFT JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = P.primary_billing_id
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = B.CustomerKey
WHERE P.Checkbook = @checkbook AND P.checkbook_register_id IS NULL
  AND (ISNULL(@company, '(ALL)') = '(ALL)' OR P.tax_group = @company) AND (@user = '(ALL)' OR P.create_user = @user)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
