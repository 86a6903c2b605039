IF OBJECT_ID('dbo.GL_EXPORT_TO_GP', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_EXPORT_TO_GP
GO
-- A company's earnings and deductions of the issued checks of some days, on the accounts that the outside accounting
-- system has for them. What has no account there isn't exported. Each export is noted.
CREATE PROCEDURE dbo.GL_EXPORT_TO_GP @start datetime, @end datetime, @description nvarchar(100), @group nvarchar(15) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
INSERT INTO dbo.GL_EXPORT_TO_GP_LOG (Description, PRTaxGroupKey, DateBegin, DateEnd) VALUES (@description, @group, @start, @end)
SELECT CONVERT(nvarchar(10), @end, 101) AS Date, M.Account, M.Branch, M.TypeDed AS Type, @description AS Description,
  SUM(CASE M.account_balance WHEN 'DR' THEN X.Amount ELSE 0 END) AS Debit, SUM(CASE M.account_balance WHEN 'CR' THEN X.Amount ELSE 0 END) AS Credit
FROM (
  SELECT D.BranchKey, 0 AS IsEarning, D.DeductionKey AS Code, D.Amount, H.CheckDate FROM dbo.PRHist H JOIN dbo.PRHistDed D ON D.PRHistoryKey = H.PRHistoryKey WHERE H.PRTaxGroupKey = @group AND H.CheckbookKey > '' AND H.VOIDDATETIME IS NULL
  UNION ALL
  SELECT E.BranchKey, 1, E.EARNINGSKEY, E.Amount, H.CheckDate FROM dbo.PRHist H JOIN dbo.PRHistEarn E ON E.PRHistoryKey = H.PRHistoryKey WHERE H.PRTaxGroupKey = @group AND H.CheckbookKey > '' AND H.VOIDDATETIME IS NULL) X
JOIN dbo.GL_EXPORT_TO_GP_MAPPING M ON M.Company = @group AND M.Branch = X.BranchKey AND M.Deduction = X.Code AND CASE WHEN M.TypeDed LIKE 'PAYBILL-%' THEN 1 ELSE 0 END = X.IsEarning
WHERE X.CheckDate >= @start AND X.CheckDate < DATEADD(day, 1, @end)
GROUP BY M.Account, M.Branch, M.TypeDed
ORDER BY M.Account, M.Branch, M.TypeDed
GO
