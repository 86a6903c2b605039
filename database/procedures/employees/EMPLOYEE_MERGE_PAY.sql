IF OBJECT_ID('dbo.EMPLOYEE_MERGE_PAY', 'P') IS NOT NULL DROP PROCEDURE dbo.EMPLOYEE_MERGE_PAY
GO
-- What payroll doesn't know yet of the employee on file is taken over from a submission (JexEM_MERGE_VELMORA): bank
-- accounts, taxes and deductions, by users who may edit this employee's pay. Only that procedure calls it.
CREATE PROCEDURE dbo.EMPLOYEE_MERGE_PAY @submission char(8), @employee char(8) AS
SET NOCOUNT ON
IF dbo.MayEditPay(@employee) = 0 RETURN
UPDATE dbo.EmployeePRState SET EMPLOYEE_ID = @employee
WHERE EMPLOYEE_ID = @submission AND NOT EXISTS (SELECT * FROM dbo.EmployeePRState WHERE EMPLOYEE_ID = @employee)
UPDATE dbo.EmployeePRLocal SET EMPLOYEE_ID = @employee
WHERE EMPLOYEE_ID = @submission AND NOT EXISTS (SELECT * FROM dbo.EmployeePRLocal WHERE EMPLOYEE_ID = @employee)
UPDATE dbo.PAYROLL_EMPLOYEE_STATE_SETTINGS SET Employee_ID = @employee
WHERE Employee_ID = @submission
  AND NOT EXISTS (SELECT * FROM dbo.PAYROLL_EMPLOYEE_STATE_SETTINGS WHERE Employee_ID = @employee)
UPDATE dbo.PR_DEDUCTION_EMPLOYEE SET EmployeeKey = @employee WHERE EmployeeKey = @submission
  AND NOT EXISTS (SELECT * FROM dbo.PR_DEDUCTION_EMPLOYEE O WHERE O.EmployeeKey = @employee
  AND O.PRTaxGroupKey = PR_DEDUCTION_EMPLOYEE.PRTaxGroupKey AND O.DeductionKey = PR_DEDUCTION_EMPLOYEE.DeductionKey)
UPDATE dbo.EmployeePRMaster SET Employee_ID = @employee
WHERE Employee_ID = @submission AND NOT EXISTS (SELECT * FROM dbo.EmployeePRMaster WHERE Employee_ID = @employee)
UPDATE E
SET SocialSecurityNumber = ISNULL(E.SocialSecurityNumber, N.SocialSecurityNumber),
  Birthdate = ISNULL(E.Birthdate, N.Birthdate), Gender = ISNULL(E.Gender, N.Gender),
  EthnicOrigin = ISNULL(E.EthnicOrigin, N.EthnicOrigin), MaritalStatus = ISNULL(E.MaritalStatus, N.MaritalStatus),
  HireState = ISNULL(E.HireState, N.HireState), EEOCJobCategory = ISNULL(E.EEOCJobCategory, N.EEOCJobCategory),
  I9Document1Number = ISNULL(E.I9Document1Number, N.I9Document1Number),
  I9VerifiedDate = ISNULL(E.I9VerifiedDate, N.I9VerifiedDate),
  I9Document1ExpireDate = ISNULL(E.I9Document1ExpireDate, N.I9Document1ExpireDate),
  UserDefined1 = ISNULL(E.UserDefined1, N.UserDefined1), UserDefined2 = ISNULL(E.UserDefined2, N.UserDefined2),
  UserDefined3 = ISNULL(E.UserDefined3, N.UserDefined3),
  PayCard_AccountNumber = ISNULL(E.PayCard_AccountNumber, N.PayCard_AccountNumber)
FROM dbo.EmployeePRMaster E
JOIN dbo.EmployeePRMaster N ON N.Employee_ID = @submission
WHERE E.Employee_ID = @employee
UPDATE E
SET FedFilingStatus = N.FedFilingStatus, FedAdditionalWith = N.FedAdditionalWith,
  FedEstimatedWith = N.FedEstimatedWith, FedExemptions = N.FedExemptions,
  W42020_FederalTaxMethod = N.W42020_FederalTaxMethod, W42020_FedFilingStatus = N.W42020_FedFilingStatus,
  W42020_AdditionalWithholdingAmount = N.W42020_AdditionalWithholdingAmount,
  W42020_MultipleJobs = N.W42020_MultipleJobs, W42020_NumberOfChildren = N.W42020_NumberOfChildren,
  W42020_NumberOfDependents = N.W42020_NumberOfDependents, W42020_OtherIncomeAmount = N.W42020_OtherIncomeAmount,
  W42020_DeductionAmount = N.W42020_DeductionAmount
FROM dbo.EmployeePRMaster E
JOIN dbo.EmployeePRMaster N ON N.Employee_ID = @submission
WHERE E.Employee_ID = @employee AND E.FedFilingStatus IS NULL AND E.W42020_FedFilingStatus IS NULL
UPDATE E
SET DD_IsPercent = N.DD_IsPercent, DD_IsAmount = N.DD_IsAmount, DD_Activated = N.DD_Activated,
  DD_Prenote = N.DD_Prenote,
  DD_AccountNumber = N.DD_AccountNumber, DD_BankRTN = N.DD_BankRTN, DD_BankAccountType = N.DD_BankAccountType,
  DD_Amount = N.DD_Amount
FROM dbo.EmployeePRMaster E
JOIN dbo.EmployeePRMaster N ON N.Employee_ID = @submission
WHERE E.Employee_ID = @employee AND E.DD_AccountNumber IS NULL AND N.DD_AccountNumber > ''
UPDATE dbo.EmployeeDirectDepositSupplemental SET Employee_ID = @employee
WHERE Employee_ID = @submission
  AND NOT EXISTS (SELECT * FROM dbo.EmployeeDirectDepositSupplemental WHERE Employee_ID = @employee)
GO
DENY EXECUTE ON dbo.EMPLOYEE_MERGE_PAY TO KORVEL_USER
GO
