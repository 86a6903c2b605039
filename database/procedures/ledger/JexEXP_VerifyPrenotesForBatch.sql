IF OBJECT_ID('dbo.JexEXP_VerifyPrenotesForBatch', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEXP_VerifyPrenotesForBatch
GO
-- The banks have taken the trials of a file: from the next payroll on those accounts get money.
CREATE PROCEDURE dbo.JexEXP_VerifyPrenotesForBatch @key int AS
SET NOCOUNT, XACT_ABORT ON
SELECT DISTINCT H.EmployeeKey, P.AccountNumber, P.BankRTN INTO #trial
FROM dbo.PRHistPaid P
JOIN dbo.PRHist H ON H.PRHistoryKey = P.PRHistoryKey
WHERE P.DDTRANBATCHKEY = @key AND P.DDPRENOTEAMOUNT > 0
BEGIN TRANSACTION
UPDATE M SET DD_Prenote = 0
FROM dbo.EmployeePRMaster M
JOIN #trial T ON T.EmployeeKey = M.Employee_ID AND T.AccountNumber = M.DD_AccountNumber AND T.BankRTN = M.DD_BankRTN
WHERE M.DD_Prenote = 1
UPDATE S SET IsPrenote = 0
FROM dbo.EmployeeDirectDepositSupplemental S
JOIN #trial T ON T.EmployeeKey = S.Employee_ID AND T.AccountNumber = S.AccountNumber AND T.BankRTN = S.BankRTN
WHERE S.IsPrenote = 1
COMMIT TRANSACTION
GO
