IF OBJECT_ID('dbo.GRID_LOOKUP_BILLPROFILE_PO', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_BILLPROFILE_PO
GO
-- Purchase orders of a billing profile's customer: (ALL), (ONLYVISIBLE), or those with a text. Whoever takes an order
-- chooses one; what was billed on them is for those who see the books.
CREATE PROCEDURE dbo.GRID_LOOKUP_BILLPROFILE_PO @sort nvarchar(100) = '2', @profile char(8) = NULL,
  @filter nvarchar(50) = '(ONLYVISIBLE)' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT O.Description30 AS Description, O.PurchaseOrder AS [PO Number], O.ValidDateBegin AS [Valid From],
  O.ValidDateEnd AS [Valid To], O.LimitAmount AS Limit, U.UsedAmount AS Used, U.UsedPercent AS [Used %],
  U.RemainingAmount AS Remaining, U.UsedDateLast AS [Last Used], O.IsVisible AS Visible
INTO #rows
FROM dbo.CustomerBillingProfile P
JOIN dbo.CUSTOMER_PO_TRACKING O ON O.CustomerKey = P.CustomerKey
LEFT JOIN dbo.CUSTOMER_PO_TRACKING U
  ON U.CustomerKey = O.CustomerKey AND U.PurchaseOrder = O.PurchaseOrder AND IS_MEMBER('KORVEL_NOBOOKS') = 0
WHERE P.BillingProfileKey = @profile
  AND (@filter = '(ALL)'
    OR @filter = '(ONLYVISIBLE)' AND O.IsVisible = 1
    OR @filter NOT IN ('(ALL)', '(ONLYVISIBLE)')
      AND (O.PurchaseOrder LIKE '%' + dbo.LikeText(@filter) + '%'
        OR O.Description30 LIKE '%' + dbo.LikeText(@filter) + '%'))
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
