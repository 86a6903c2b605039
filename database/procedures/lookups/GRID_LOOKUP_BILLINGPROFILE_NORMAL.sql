IF OBJECT_ID('dbo.GRID_LOOKUP_BILLINGPROFILE_NORMAL', 'P') IS NOT NULL
  DROP PROCEDURE dbo.GRID_LOOKUP_BILLINGPROFILE_NORMAL
GO
-- Billing profiles by the name of their customer, or by their own description as well. Hidden ones only on request.
CREATE PROCEDURE dbo.GRID_LOOKUP_BILLINGPROFILE_NORMAL @sort nvarchar(100) = '1', @search nvarchar(100) = NULL,
  @alsoDescription int = 0, @hidden char(1) = '0' AS
SET NOCOUNT ON
SELECT C.Customer_Name AS [Customer Name], P.ProfitCenterKey AS Branch, P.ProfileDescription AS [Profile Description],
  P.City, P.StateCode AS State, P.CustomerKey AS [Customer ID], P.BillingProfileKey AS [Profile Key]
INTO #rows
FROM dbo.CustomerBillingProfile P
JOIN dbo.CustomerMaster C ON C.Customer_ID = P.CustomerKey
WHERE (P.is_hidden = 0 OR @hidden = '1')
  AND (@search IS NULL
    OR P.CustomerKey IN (SELECT Record_ID FROM dbo.NamesLike('C', @search))
    OR @alsoDescription = 1 AND @search > '' AND P.ProfileDescription LIKE '%' + dbo.LikeText(RTRIM(@search)) + '%')
OPTION (RECOMPILE)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
