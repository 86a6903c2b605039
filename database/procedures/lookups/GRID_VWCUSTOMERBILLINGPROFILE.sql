IF OBJECT_ID('dbo.GRID_VWCUSTOMERBILLINGPROFILE', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_VWCUSTOMERBILLINGPROFILE
GO
-- Billing profiles of a customer, of one branch when it is given. A branch without any is offered those of the others:
-- where companies are kept apart, of its own company's. Hidden ones only on request.
CREATE PROCEDURE dbo.GRID_VWCUSTOMERBILLINGPROFILE @sort nvarchar(100) = '1', @customer char(8) = NULL,
  @branch nvarchar(8) = NULL, @hidden char(1) = '0' AS
SET NOCOUNT ON
SELECT ProfileDescription AS [Profile Description], ProfitCenterKey AS Branch, CreditTerms AS Terms,
  BillingProfileKey AS [Profile Key]
INTO #rows
FROM dbo.CustomerBillingProfile
WHERE CustomerKey = @customer AND (is_hidden = 0 OR @hidden = '1')
IF EXISTS (SELECT * FROM #rows WHERE Branch = @branch)
  DELETE #rows WHERE ISNULL(Branch, '') <> @branch
ELSE IF @branch > '' AND dbo.ConfigYes('Korvel\Brevane\SeparateEINS') = 1
  DELETE #rows
  WHERE NOT EXISTS (SELECT *
    FROM dbo.CFG_BranchProfile O
    JOIN dbo.CFG_BranchProfile B ON B.PRTaxGroupKey = O.PRTaxGroupKey
    WHERE O.Branch_ID = #rows.Branch AND B.Branch_ID = @branch)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
