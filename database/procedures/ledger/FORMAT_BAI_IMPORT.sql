IF OBJECT_ID('dbo.FORMAT_BAI_IMPORT', 'P') IS NOT NULL DROP PROCEDURE dbo.FORMAT_BAI_IMPORT
GO
-- The columns of a bank statement that is being read in; its rows come from the file.
CREATE PROCEDURE dbo.FORMAT_BAI_IMPORT @sort nvarchar(100) = '' AS
SET NOCOUNT ON
SELECT TOP 0 CONVERT(nvarchar(2), '') AS Status, 0 AS Line, CONVERT(nvarchar(3), '') AS [Transaction],
  CONVERT(nvarchar(1), '') AS Funds, CONVERT(nvarchar(20), '') AS Checkbook, CONVERT(money, 0) AS Amount,
  CONVERT(nvarchar(8), '') AS [As Of],
  CONVERT(nvarchar(20), '') AS [Bank Reference], CONVERT(nvarchar(20), '') AS [Customer Reference],
  CONVERT(nvarchar(60), '') AS Description, CONVERT(nvarchar(20), '') AS [Offset Checkbook],
  CONVERT(nvarchar(100), '') AS Errors
GO
