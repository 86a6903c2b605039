IF OBJECT_ID('dbo.FORMAT_CHECKBOOK_RECONCILE_FILE', 'P') IS NOT NULL DROP PROCEDURE dbo.FORMAT_CHECKBOOK_RECONCILE_FILE
GO
-- The columns of a file of paid checks that is being read in; its rows come from the file.
CREATE PROCEDURE dbo.FORMAT_CHECKBOOK_RECONCILE_FILE @sort varchar(100) = '' AS
SET NOCOUNT ON
SELECT TOP 0 CONVERT(varchar(2), '') AS Status, 0 AS Line, CONVERT(varchar(17), '') AS Account, CONVERT(varchar(20), '') AS Checkbook, CONVERT(varchar(15), '') AS [Check Number], CONVERT(money, 0) AS Amount, CONVERT(varchar(8), '') AS [Issue Date],
  CONVERT(varchar(100), '') AS Discrepancies, CONVERT(varchar(60), '') AS Warnings, CONVERT(varchar(20), '') AS RegisterKey
GO
