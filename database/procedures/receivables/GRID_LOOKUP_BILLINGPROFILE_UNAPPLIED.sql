IF OBJECT_ID('dbo.GRID_LOOKUP_BILLINGPROFILE_UNAPPLIED', 'P') IS NOT NULL
  DROP PROCEDURE dbo.GRID_LOOKUP_BILLINGPROFILE_UNAPPLIED
GO
-- Billing profiles with cash that was not applied, of customers with a name for each word of a text.
CREATE PROCEDURE dbo.GRID_LOOKUP_BILLINGPROFILE_UNAPPLIED @sort nvarchar(100) = '1', @customer nvarchar(50) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT C.Customer_Name AS Customer, P.ProfileDescription AS [Profile Description], U.Documents, U.Amount AS Unapplied,
  P.BillingProfileKey AS [Billing Profile Key]
INTO #rows
FROM (SELECT BillingProfileKey, COUNT(*) AS Documents, SUM(AmountBalance) AS Amount FROM dbo.AR_DOCUMENT
  WHERE VoidDate IS NULL AND AmountBalance > 0 AND LEFT(DocumentKey, 3) IN ('PMT', 'CRM') GROUP BY BillingProfileKey) U
JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = U.BillingProfileKey
JOIN dbo.CustomerMaster C ON C.Customer_ID = P.CustomerKey
WHERE @customer IS NULL OR C.Customer_ID IN (SELECT Record_ID FROM dbo.NamesLike('C', @customer))
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
