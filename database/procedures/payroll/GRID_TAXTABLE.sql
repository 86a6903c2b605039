IF OBJECT_ID('dbo.GRID_TAXTABLE', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_TAXTABLE
GO
-- Brackets of a tax table, each up to the next. An empty table shows one row of zeros.
CREATE PROCEDURE dbo.GRID_TAXTABLE @sort nvarchar(100) = '1', @deduction nvarchar(20) = NULL,
  @table nvarchar(30) = NULL, @status nvarchar(10) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT B.BracketAmount AS [Over],
  ISNULL((SELECT MIN(N.BracketAmount)
      FROM dbo.PR_DEDUCTION_TABLE N
      WHERE N.DeductionKey = B.DeductionKey
        AND N.TableType = B.TableType
        AND N.FilingStatus = B.FilingStatus
        AND N.BracketAmount > B.BracketAmount),
    0) AS [But Not Over],
  B.BaseAmount AS [Base Amount], B.ExcessPercent AS [Percent], B.ExcessAmount AS [Of Excess Over]
INTO #rows
FROM dbo.PR_DEDUCTION_TABLE B
WHERE B.DeductionKey = @deduction AND B.TableType = @table AND B.FilingStatus = @status
IF NOT EXISTS (SELECT * FROM #rows) INSERT INTO #rows VALUES (0, 0, 0, 0, 0)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
