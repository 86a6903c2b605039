IF OBJECT_ID('dbo.EMPLOYEE_MERGE_KEEPS', 'P') IS NOT NULL DROP PROCEDURE dbo.EMPLOYEE_MERGE_KEEPS
GO
-- What the employee on file keeps although a submission says something else (JexEM_MERGE_VELMORA), a row for each. Who
-- may not edit pay takes over nothing of it.
CREATE PROCEDURE dbo.EMPLOYEE_MERGE_KEEPS @submission char(8), @employee char(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @pay int, @address bit, @moves bit
EXEC dbo.SSN_GUESSED
EXEC dbo.EMPLOYEE_MERGE_ADDRESS @submission, @employee, @address OUTPUT, @moves OUTPUT
SET @pay = dbo.MayEditPay(@employee)
SELECT 'Last name (now ' + RTRIM(N.Last_Name) + ')' AS Kept
FROM dbo.EmployeeMaster N
JOIN dbo.EmployeeMaster E ON E.Employee_ID = @employee
WHERE N.Employee_ID = @submission AND dbo.PlainName(N.Last_Name) <> dbo.PlainName(E.Last_Name)
UNION ALL
SELECT 'Residence (' + RTRIM(E.ResidenceCity) + ', ' + RTRIM(E.ResidenceStateCode) + ')' -- whose taxes are paid
FROM dbo.EmployeeMaster N
JOIN dbo.EmployeeMaster E ON E.Employee_ID = @employee
WHERE N.Employee_ID = @submission AND @address = 1 AND @moves = 0
  AND COALESCE(NULLIF(N.ResidencePostalCode, ''), N.PostalCode) <> E.ResidencePostalCode
UNION ALL
SELECT 'Status (inactive, ' + ISNULL(C.Description, E.Classification) + ')'
FROM dbo.EmployeeMaster N
JOIN dbo.EmployeeMaster E ON E.Employee_ID = @employee AND E.Status = '2'
LEFT JOIN dbo.CodeEmployeeClassification C ON C.Code = E.Classification
WHERE N.Employee_ID = @submission AND N.Status = '1' AND dbo.InactiveOnly(E.Classification) = 1
UNION ALL
SELECT K.Kept
FROM dbo.EmployeePRMaster N
LEFT JOIN dbo.EmployeePRMaster E ON E.Employee_ID = @employee
CROSS APPLY (VALUES ('Social security number', N.SocialSecurityNumber, E.SocialSecurityNumber),
  ('Bank account', N.DD_BankRTN + N.DD_AccountNumber, E.DD_BankRTN + E.DD_AccountNumber),
  ('Pay card', N.PayCard_AccountNumber, E.PayCard_AccountNumber)) K (Kept, Told, Known)
WHERE N.Employee_ID = @submission AND K.Told > '' AND K.Told <> ISNULL(K.Known, '') AND (K.Known > '' OR @pay = 0)
UNION ALL
SELECT 'Federal withholding (Form W-4)'
FROM dbo.EmployeePRMaster N
LEFT JOIN dbo.EmployeePRMaster E ON E.Employee_ID = @employee
WHERE N.Employee_ID = @submission AND (N.FedFilingStatus > '' OR N.W42020_FedFilingStatus > '')
  AND (E.FedFilingStatus > '' OR E.W42020_FedFilingStatus > '' OR @pay = 0)
  AND EXISTS (SELECT N.FedFilingStatus, N.FedExemptions, N.W42020_FedFilingStatus, N.W42020_MultipleJobs,
      N.W42020_NumberOfChildren, N.W42020_NumberOfDependents, N.W42020_OtherIncomeAmount, N.W42020_DeductionAmount,
      N.W42020_AdditionalWithholdingAmount
    EXCEPT
    SELECT E.FedFilingStatus, E.FedExemptions, E.W42020_FedFilingStatus, E.W42020_MultipleJobs,
      E.W42020_NumberOfChildren, E.W42020_NumberOfDependents, E.W42020_OtherIncomeAmount, E.W42020_DeductionAmount,
      E.W42020_AdditionalWithholdingAmount)
UNION ALL
SELECT 'State withholding'
WHERE (@pay = 0 OR EXISTS (SELECT * FROM dbo.EmployeePRState WHERE EMPLOYEE_ID = @employee))
  AND EXISTS (SELECT StateCode, FilingStatus, Dependents, AdditionalAllowance, AdditionalAmount
    FROM dbo.EmployeePRState
    WHERE EMPLOYEE_ID = @submission
    EXCEPT
    SELECT StateCode, FilingStatus, Dependents, AdditionalAllowance, AdditionalAmount
    FROM dbo.EmployeePRState
    WHERE EMPLOYEE_ID = @employee)
UNION ALL
SELECT 'Test scores'
FROM dbo.EmployeeTestScore
WHERE Employee_ID = @submission AND EXISTS (SELECT * FROM dbo.EmployeeTestScore WHERE Employee_ID = @employee)
UNION ALL
SELECT 'Interview'
WHERE EXISTS (SELECT *
    FROM dbo.EmployeeInterviewSummary N
    JOIN dbo.EmployeeInterviewSummary E ON E.Employee_ID = @employee
    WHERE N.Employee_ID = @submission)
  OR EXISTS (SELECT *
    FROM dbo.EmployeeInterview N
    JOIN dbo.EmployeeInterview E ON E.Employee_ID = @employee AND E.Question_ID = N.Question_ID
    WHERE N.Employee_ID = @submission AND N.Answer_Text <> E.Answer_Text)
GO
