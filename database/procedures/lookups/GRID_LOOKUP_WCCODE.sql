IF OBJECT_ID('dbo.GRID_LOOKUP_WCCODE', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_WCCODE
GO
-- Workers' compensation codes of a state, or of all; with a branch only those that the branch's company has a rate for.
CREATE PROCEDURE dbo.GRID_LOOKUP_WCCODE @sort nvarchar(100) = '1', @state nvarchar(10) = NULL,
  @branch nvarchar(8) = NULL AS
SET NOCOUNT ON
SELECT W.WCCode AS Code, W.Description50 AS Description, W.CalculationState AS State
INTO #rows
FROM dbo.WCCode W
WHERE W.IsVisible = 1
  AND (ISNULL(@state, '') IN ('', '(All)') OR W.CalculationState = @state)
  AND (ISNULL(@branch, '') = ''
    OR EXISTS (SELECT * FROM dbo.WCCODE_RATE R
      JOIN dbo.CFG_BranchProfile B ON B.PRTaxGroupKey = R.PRTAXGROUPKEY
      WHERE B.Branch_ID = @branch AND R.WCCODE = W.WCCode AND R.ISVISIBLE = 1))
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
