IF OBJECT_ID('dbo.GRID_VWCUSTOMERBILLINGPROFILE', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_VWCUSTOMERBILLINGPROFILE
GO
-- Billing profiles of a customer, of one branch when it is given. Hidden ones only on request.
CREATE PROCEDURE dbo.GRID_VWCUSTOMERBILLINGPROFILE @sort nvarchar(100) = '1', @customer char(8) = NULL,
  @branch nvarchar(8) = NULL, @hidden char(1) = '0' AS
SET NOCOUNT ON
SELECT ProfileDescription AS [Profile Description], ProfitCenterKey AS Branch, CreditTerms AS Terms,
  BillingProfileKey AS [Profile Key]
INTO #rows
FROM dbo.CustomerBillingProfile
WHERE CustomerKey = @customer AND (ISNULL(@branch, '') = '' OR ProfitCenterKey = @branch)
  AND (is_hidden = 0 OR @hidden = '1')
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
