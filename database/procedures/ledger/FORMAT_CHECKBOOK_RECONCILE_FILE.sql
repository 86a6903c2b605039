IF OBJECT_ID('dbo.FORMAT_CHECKBOOK_RECONCILE_FILE', 'P') IS NOT NULL DROP PROCEDURE dbo.FORMAT_CHECKBOOK_RECONCILE_FILE
GO
-- The columns of a file of paid checks that is being read in; its rows come from the file.
CREATE PROCEDURE dbo.FORMAT_CHECKBOOK_RECONCILE_FILE @sort nvarchar(100) = '' AS
SET NOCOUNT ON
SELECT TOP 0 CONVERT(nvarchar(2), '') AS Status, 0 AS Line, CONVERT(nvarchar(17), '') AS Account,
  CONVERT(nvarchar(20), '') AS Checkbook, CONVERT(nvarchar(15), '') AS [Check Number], CONVERT(money, 0) AS Amount,
  CONVERT(nvarchar(8), '') AS [Issue Date],
  CONVERT(nvarchar(100), '') AS Discrepancies, CONVERT(nvarchar(60), '') AS Warnings,
  CONVERT(nvarchar(20), '') AS RegisterKey
GO
