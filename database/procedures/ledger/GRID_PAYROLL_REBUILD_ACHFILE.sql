IF OBJECT_ID('dbo.GRID_PAYROLL_REBUILD_ACHFILE', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_PAYROLL_REBUILD_ACHFILE
GO
-- Bank files of a checkbook that were made, the newest first.
CREATE PROCEDURE dbo.GRID_PAYROLL_REBUILD_ACHFILE @sort nvarchar(100) = '3 DESC', @checkbook nvarchar(20) = NULL,
  @type int = 2 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 0 AS [Select], F.CreateDate AS Created, F.ACHBatchKey AS [File Number], F.FundsDate AS [Funds Available],
  F.CheckbookKey AS Checkbook, F.CreateUser AS [By]
INTO #rows FROM dbo.ACH_FILE F WHERE F.CheckbookKey = @checkbook AND F.PayType = @type
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
