IF OBJECT_ID('dbo.GL_EXPORT_TO_GP', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_EXPORT_TO_GP
GO
-- A company's earnings and deductions of the issued checks of some days, on the accounts that the outside accounting
-- system has for them. What was issued after its days had been exported comes along, and so does, with a minus, what is
-- void since. The same days can be exported again. What has no account there isn't exported:
-- @unmapped lists that alone, and exports nothing.
CREATE PROCEDURE dbo.GL_EXPORT_TO_GP @start datetime, @end datetime, @description nvarchar(100), @group nvarchar(15),
  @unmapped bit = 0 AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @log int
BEGIN TRANSACTION
INSERT INTO dbo.GL_EXPORT_TO_GP_LOG (Description, PRTaxGroupKey, DateBegin, DateEnd, IsMarked)
VALUES (@description, @group, @start, @end, 1)
SET @log = SCOPE_IDENTITY()
UPDATE H
SET ExportLogKey = @log
FROM dbo.PRHist H
WHERE H.PRTaxGroupKey = @group
  AND H.CheckbookKey > ''
  AND H.VOIDDATETIME IS NULL
  AND H.ExportLogKey IS NULL
  AND H.CheckDate < DATEADD(day, 1, @end)
  AND (H.CheckDate >= @start
    OR EXISTS (SELECT * FROM dbo.GL_EXPORT_TO_GP_LOG L
      WHERE L.PRTaxGroupKey = @group
        AND L.IsMarked = 1
        AND H.CheckDate >= L.DateBegin
        AND H.CheckDate < DATEADD(day, 1, L.DateEnd)))
UPDATE dbo.PRHist SET VoidExportLogKey = @log
WHERE PRTaxGroupKey = @group AND ExportLogKey < @log AND VoidExportLogKey IS NULL
  AND VOIDDATETIME < DATEADD(day, 1, @end)
SELECT C.PRHistoryKey, C.Sign
INTO #check
FROM (SELECT H.PRHistoryKey, H.PRTaxGroupKey, E.Sign, E.LogKey
  FROM dbo.PRHist H
  CROSS APPLY (SELECT 1 AS Sign, H.ExportLogKey AS LogKey UNION ALL SELECT -1, H.VoidExportLogKey) E) C
JOIN dbo.GL_EXPORT_TO_GP_LOG L ON L.LogKey = C.LogKey
WHERE C.PRTaxGroupKey = @group
  AND L.PRTaxGroupKey = @group
  AND L.DateBegin = @start
  AND L.DateEnd = @end
  AND L.IsMarked = 1
SELECT X.BranchKey, X.Kind, X.Code, X.Amount, M.Account, M.Branch, M.TypeDed, M.account_balance
INTO #amount
FROM (SELECT D.BranchKey, 'Deduction' AS Kind, D.DeductionKey AS Code, C.Sign * D.Amount AS Amount
  FROM #check C
  JOIN dbo.PRHistDed D ON D.PRHistoryKey = C.PRHistoryKey
  UNION ALL
  SELECT E.BranchKey, 'Pay code', E.EARNINGSKEY, C.Sign * E.Amount
  FROM #check C
  JOIN dbo.PRHistEarn E ON E.PRHistoryKey = C.PRHistoryKey) X
LEFT JOIN dbo.GL_EXPORT_TO_GP_MAPPING M
  ON M.Company = @group
    AND M.Branch = X.BranchKey
    AND M.Deduction = X.Code
    AND CASE WHEN M.TypeDed LIKE 'PAYBILL-%' THEN 'Pay code' ELSE 'Deduction' END = X.Kind
IF @unmapped = 1
BEGIN
  SELECT Kind, RTRIM(Code) AS Code, RTRIM(BranchKey) AS Branch, SUM(Amount) AS Amount
  FROM #amount
  WHERE TypeDed IS NULL
  GROUP BY Kind, Code, BranchKey
  HAVING SUM(Amount) <> 0
  ORDER BY Kind DESC, Code, BranchKey
  ROLLBACK TRANSACTION
  RETURN
END
SELECT CONVERT(nvarchar(10), @end, 101) AS Date, Account, Branch, TypeDed AS Type, @description AS Description,
  SUM(CASE account_balance WHEN 'DR' THEN Amount ELSE 0 END) AS Debit,
  SUM(CASE account_balance WHEN 'CR' THEN Amount ELSE 0 END) AS Credit
FROM #amount
WHERE TypeDed IS NOT NULL
GROUP BY Account, Branch, TypeDed
ORDER BY Account, Branch, TypeDed
COMMIT TRANSACTION
GO
