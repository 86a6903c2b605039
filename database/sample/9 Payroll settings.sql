-- What every employee's payroll settings say besides.
UPDATE dbo.EmployeePRMaster SET EEOCJobCategory = (SELECT MAX(Code) FROM dbo.CodeEEOCJobCategory), aca_classification = (SELECT MIN(Code) FROM dbo.HEALTHCARE_ACA_CLASSIFICATIONS)
WHERE EEOCJobCategory IS NULL
GO
-- Deposits went where everybody's wages go now.
UPDATE P SET BankRTN = M.DD_BankRTN, AccountNumber = M.DD_AccountNumber, BankAccountType = M.DD_BankAccountType
FROM dbo.PRHistPaid P JOIN dbo.PRHist H ON H.PRHistoryKey = P.PRHistoryKey JOIN dbo.EmployeePRMaster M ON M.Employee_ID = H.EmployeeKey
WHERE P.CHECKMETHOD = 'D'
GO
