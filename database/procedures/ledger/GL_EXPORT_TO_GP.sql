IF OBJECT_ID('dbo.GL_EXPORT_TO_GP', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_EXPORT_TO_GP
GO
-- A company's earnings and deductions of the issued checks of some days, on the accounts that the outside accounting
-- system has for them. What was issued after its days had been exported comes along, and so does, with a minus, what is
-- void since. The same days can be exported again. What has no account there isn't exported.
CREATE PROCEDURE dbo.GL_EXPORT_TO_GP @start datetime, @end datetime, @description nvarchar(100), @group nvarchar(15) AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @log int
BEGIN TRANSACTION
INSERT INTO dbo.GL_EXPORT_TO_GP_LOG (Description, PRTaxGroupKey, DateBegin, DateEnd, IsMarked)
VALUES (@description, @group, @start, @end, 1)
SET @log = SCOPE_IDENTITY()
UPDATE H SET ExportLogKey = @log
FROM dbo.PRHist H
WHERE H.PRTaxGroupKey = @group AND H.CheckbookKey > '' AND H.VOIDDATETIME IS NULL AND H.ExportLogKey IS NULL
  AND H.CheckDate < DATEADD(day, 1, @end)
  AND (H.CheckDate >= @start OR EXISTS (
    SELECT * FROM dbo.GL_EXPORT_TO_GP_LOG L
    WHERE L.PRTaxGroupKey = @group AND L.IsMarked = 1
      AND H.CheckDate >= L.DateBegin AND H.CheckDate < DATEADD(day, 1, L.DateEnd)))
UPDATE dbo.PRHist SET VoidExportLogKey = @log
WHERE PRTaxGroupKey = @group AND ExportLogKey < @log AND VoidExportLogKey IS NULL
  AND VOIDDATETIME < DATEADD(day, 1, @end)
COMMIT TRANSACTION
SELECT LogKey INTO #export FROM dbo.GL_EXPORT_TO_GP_LOG
WHERE PRTaxGroupKey = @group AND DateBegin = @start AND DateEnd = @end AND IsMarked = 1

SELECT H.PRHistoryKey, E.Sign
INTO #check
FROM dbo.PRHist H
CROSS APPLY (SELECT 1 AS Sign, H.ExportLogKey AS LogKey UNION ALL SELECT -1, H.VoidExportLogKey) E
WHERE H.PRTaxGroupKey = @group AND E.LogKey IN (SELECT LogKey FROM #export)
SELECT CONVERT(nvarchar(10), @end, 101) AS Date, M.Account, M.Branch, M.TypeDed AS Type, @description AS Description,
  SUM(CASE M.account_balance WHEN 'DR' THEN X.Amount ELSE 0 END) AS Debit,
  SUM(CASE M.account_balance WHEN 'CR' THEN X.Amount ELSE 0 END) AS Credit
FROM (
  SELECT D.BranchKey, 0 AS IsEarning, D.DeductionKey AS Code, C.Sign * D.Amount AS Amount
  FROM #check C
  JOIN dbo.PRHistDed D ON D.PRHistoryKey = C.PRHistoryKey
  UNION ALL
  SELECT E.BranchKey, 1, E.EARNINGSKEY, C.Sign * E.Amount
  FROM #check C
  JOIN dbo.PRHistEarn E ON E.PRHistoryKey = C.PRHistoryKey) X
JOIN dbo.GL_EXPORT_TO_GP_MAPPING M ON M.Company = @group AND M.Branch = X.BranchKey AND M.Deduction = X.Code
  AND CASE WHEN M.TypeDed LIKE 'PAYBILL-%' THEN 1 ELSE 0 END = X.IsEarning
GROUP BY M.Account, M.Branch, M.TypeDed
ORDER BY M.Account, M.Branch, M.TypeDed
GO
