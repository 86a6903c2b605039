IF OBJECT_ID('dbo.GL_EXPORT_TO_GP', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_EXPORT_TO_GP
GO
-- A company's earnings and deductions of the issued checks of some days, on the accounts that the outside accounting
-- system has for them. What was issued after its days had been exported comes along, and so does, with a minus, what is
-- void since. The same days can be exported again. What has no account there isn't exported:
-- @unmapped lists that alone, and exports nothing.
CREATE PROCEDURE dbo.GL_EXPORT_TO_GP @start datetime, @end datetime, @description nvarchar(100), @group nvarchar(15),
  @unmapped bit = 0 AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
CREATE TABLE #exported (PRHistoryKey int NOT NULL, Sign int NOT NULL)
BEGIN TRANSACTION
EXEC dbo.CHECKS_TO_EXPORT 'WAGES', @group, @start, @end, @description
SELECT X.BranchKey, X.Kind, X.Code, X.Amount, M.Account, M.Branch, M.TypeDed, M.account_balance
INTO #amount
FROM (SELECT D.BranchKey, 'Deduction' AS Kind, D.DeductionKey AS Code, C.Sign * D.Amount AS Amount
  FROM #exported C
  JOIN dbo.PRHistDed D ON D.PRHistoryKey = C.PRHistoryKey
  UNION ALL
  SELECT E.BranchKey, 'Pay code', E.EARNINGSKEY, C.Sign * E.Amount
  FROM #exported C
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
