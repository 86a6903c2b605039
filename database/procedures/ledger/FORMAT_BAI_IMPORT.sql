IF OBJECT_ID('dbo.FORMAT_BAI_IMPORT', 'P') IS NOT NULL DROP PROCEDURE dbo.FORMAT_BAI_IMPORT
GO
-- The columns of a bank statement that is being read in; its rows come from the file.
CREATE PROCEDURE dbo.FORMAT_BAI_IMPORT @sort varchar(100) = '' AS
SET NOCOUNT ON
SELECT TOP 0 CONVERT(varchar(2), '') AS Status, 0 AS Line, CONVERT(varchar(3), '') AS [Transaction], CONVERT(varchar(1), '') AS Funds, CONVERT(varchar(20), '') AS Checkbook, CONVERT(money, 0) AS Amount, CONVERT(varchar(8), '') AS [As Of],
  CONVERT(varchar(20), '') AS [Bank Reference], CONVERT(varchar(20), '') AS [Customer Reference], CONVERT(varchar(60), '') AS Description, CONVERT(varchar(20), '') AS [Offset Checkbook], CONVERT(varchar(100), '') AS Errors
GO
