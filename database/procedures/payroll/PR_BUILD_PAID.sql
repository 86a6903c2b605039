IF OBJECT_ID('dbo.PR_BUILD_PAID', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_PAID
GO
-- Divides the net of the checks of a payroll batch: the first account, further ones, the one that takes what remains.
-- The rest goes to the paycard or is paid by check. What goes to an account in its trial (prenote) is paid by check
-- meanwhile.
CREATE PROCEDURE dbo.PR_BUILD_PAID @BatchKey int AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
SELECT H.PRHistoryKey, H.CheckAmount, A.Place, A.AccountNumber, A.BankRTN, A.BankAccountType, A.IsPrenote,
  CASE
    WHEN A.Kind = 'A' THEN A.Amount
    WHEN A.Kind = 'R'
      OR SUM(CASE A.Kind WHEN 'P' THEN A.Amount ELSE 0 END) OVER (PARTITION BY H.PRHistoryKey ORDER BY A.Place
        ROWS UNBOUNDED PRECEDING) >= 99.9 THEN H.CheckAmount -- three thirds are 99.99: no check over a few cents
    ELSE ROUND(H.CheckAmount * A.Amount / 100, 2)
  END AS Wanted
INTO #account FROM dbo.PRHist H JOIN dbo.EmployeePRMaster M ON M.Employee_ID = H.EmployeeKey
JOIN (SELECT Employee_ID, 0 AS Place, DD_AccountNumber AS AccountNumber, DD_BankRTN AS BankRTN,
  DD_BankAccountType AS BankAccountType, DD_Prenote AS IsPrenote, CASE DD_IsPercent WHEN 1 THEN 'P' ELSE 'A'
  END AS Kind, DD_Amount AS Amount FROM dbo.EmployeePRMaster
  UNION ALL SELECT Employee_ID, DirectDepositKey + CASE IsRemaining WHEN 1 THEN 1000000000 ELSE 0 END, AccountNumber,
    BankRTN, BankAccountType, IsPrenote, CASE WHEN IsRemaining = 1 THEN 'R' WHEN IsPercent = 1 THEN 'P' ELSE 'A' END,
    Amount
  FROM dbo.EmployeeDirectDepositSupplemental) A ON A.Employee_ID = H.EmployeeKey
WHERE H.BatchKey = @BatchKey AND M.DD_Activated = 1 AND H.CheckAmount > 0 AND A.AccountNumber > '' AND A.BankRTN > ''
SELECT *,
  CASE WHEN UpTo <= CheckAmount THEN Wanted WHEN UpTo - Wanted < CheckAmount THEN CheckAmount - UpTo + Wanted ELSE 0
  END AS Amount
INTO #deposit
FROM (SELECT *, SUM(Wanted) OVER (PARTITION BY PRHistoryKey ORDER BY Place ROWS UNBOUNDED PRECEDING) AS UpTo
  FROM #account) A
INSERT INTO dbo.PRHistPaid (PRHistoryKey, CHECKMETHOD, PayAmount, DDPRENOTEAMOUNT, AccountNumber, BankRTN,
  BankAccountType)
SELECT PRHistoryKey, 'D', CASE IsPrenote WHEN 1 THEN 0 ELSE Amount END, CASE IsPrenote WHEN 1 THEN Amount ELSE 0 END,
  AccountNumber, BankRTN, BankAccountType
FROM #deposit
WHERE Amount > 0
ORDER BY PRHistoryKey, Place

SELECT H.PRHistoryKey, H.CheckAmount, ISNULL(D.Paid, 0) AS Paid, ISNULL(D.Trial, 0) AS Trial,
  CASE
    WHEN M.PayCard_Activated = 1 AND M.PayCard_AccountNumber > ''
      THEN H.CheckAmount - ISNULL(D.Paid, 0) - ISNULL(D.Trial, 0)
    ELSE 0
  END AS Card,
  M.PayCard_AccountNumber
INTO #rest
FROM dbo.PRHist H
LEFT JOIN dbo.EmployeePRMaster M ON M.Employee_ID = H.EmployeeKey
LEFT JOIN (SELECT PRHistoryKey,
    SUM(CASE IsPrenote WHEN 1 THEN 0 ELSE Amount END) AS Paid,
    SUM(CASE IsPrenote WHEN 1 THEN Amount ELSE 0 END) AS Trial
  FROM #deposit
  GROUP BY PRHistoryKey) D ON D.PRHistoryKey = H.PRHistoryKey
WHERE H.BatchKey = @BatchKey
INSERT INTO dbo.PRHistPaid (PRHistoryKey, CHECKMETHOD, PayAmount, AccountNumber)
SELECT PRHistoryKey, 'PC', Card, PayCard_AccountNumber
FROM #rest
WHERE Card > 0
INSERT INTO dbo.PRHistPaid (PRHistoryKey, CHECKMETHOD, PayAmount)
SELECT PRHistoryKey, 'P', CheckAmount - Paid - Card
FROM #rest
WHERE CheckAmount > Paid + Card OR CheckAmount = 0
UPDATE H SET DirectDepositAmount = R.Paid, PaycardAmount = R.Card, CashAmount = H.CheckAmount - R.Paid - R.Card
FROM dbo.PRHist H
JOIN #rest R ON R.PRHistoryKey = H.PRHistoryKey
GO
