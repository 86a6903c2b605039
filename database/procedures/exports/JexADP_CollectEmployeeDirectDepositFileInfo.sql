IF OBJECT_ID('dbo.JexADP_CollectEmployeeDirectDepositFileInfo', 'P') IS NOT NULL
  DROP PROCEDURE dbo.JexADP_CollectEmployeeDirectDepositFileInfo
GO
-- Bank accounts for the payroll service: company code, file number, deposit code, routing number, account, C checking
-- or S savings, P percent, A amount or R what remains, its value. Where everybody is paid in one way only, Korvel's own
-- direct deposit is off for the service's people, and their accounts are the service's.
CREATE PROCEDURE dbo.JexADP_CollectEmployeeDirectDepositFileInfo AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
SELECT M.ADPCompanyCode, M.ADPFileNumber, A.Code, A.BankRTN, A.AccountNumber, A.AccountType, A.Kind,
  CONVERT(decimal(9, 2), A.Amount) AS Amount
FROM dbo.EmployeePRMaster M
JOIN (SELECT Employee_ID, ADPDirectDepositCode AS Code, DD_BankRTN AS BankRTN, DD_AccountNumber AS AccountNumber,
    ISNULL(DD_BankAccountType, 'C') AS AccountType,
    CASE DD_IsPercent WHEN 1 THEN 'P' ELSE 'A' END AS Kind,
    DD_Amount AS Amount
  FROM dbo.EmployeePRMaster
  UNION ALL
  SELECT Employee_ID, ADPDirectDepositCode, BankRTN, AccountNumber, ISNULL(BankAccountType, 'C'),
    CASE WHEN IsRemaining = 1 THEN 'R' WHEN IsPercent = 1 THEN 'P' ELSE 'A' END,
    Amount
  FROM dbo.EmployeeDirectDepositSupplemental) A ON A.Employee_ID = M.Employee_ID
WHERE M.ADPIsActive = 1 AND M.ADPFileNumber > '' AND A.AccountNumber > ''
  AND (M.DD_Activated = 1
    OR dbo.ConfigYes('Korvel\Brevane\PayrollAndAccounting\AllowMultiplePayrollMethods') = 0)
ORDER BY M.ADPCompanyCode, M.ADPFileNumber, A.Code
GO
