IF OBJECT_ID('dbo.CandidateFacts') IS NOT NULL DROP FUNCTION dbo.CandidateFacts
GO
-- What speaks for or against placing an employee with a customer's division. Expired: credentials without which nobody
-- may be assigned.
CREATE FUNCTION dbo.CandidateFacts (@employee char(8), @customer char(8), @division char(8)) RETURNS TABLE AS RETURN (
SELECT
  CASE WHEN E.ApprovalPending IS NULL AND ISNULL(E.ApprovalPendingType, '') = '' THEN 1 ELSE 0 END AS IsApproved,
  CASE
    WHEN EXISTS (SELECT * FROM dbo.OrderAssignment O
      WHERE O.Employee_ID = E.Employee_ID
        AND (O.DNSBCode = 1 AND O.Division_ID = @division OR O.DNSBCode IN (2, 3) AND O.Customer_ID = @customer)) THEN 1
    ELSE 0
  END AS IsNotWanted,
  CASE
    WHEN EXISTS (SELECT * FROM dbo.EmployeePayrollFacts P WHERE P.Employee_ID = E.Employee_ID AND P.HasSettings = 1)
      THEN 1
    ELSE 0
  END AS HasPayroll,
  CASE
    WHEN EXISTS (SELECT * FROM dbo.EmployeePRState P WHERE P.EMPLOYEE_ID = E.Employee_ID AND P.InActive = 0) THEN 1
    ELSE 0
  END AS HasStateTax,
  ISNULL((SELECT MIN(ISNULL(N.Description, F.Credential_ID))
        + CASE WHEN COUNT(*) > 1 THEN ' and ' + CONVERT(nvarchar(4), COUNT(*) - 1) + ' more' ELSE '' END
      FROM dbo.EmployeeCredentials F
      LEFT JOIN dbo.IO_Credential N ON N.Code = F.Credential_ID
      WHERE F.Employee_ID = E.Employee_ID
        AND F.RestrictAssignmentIfExpired = 1
        AND DATEDIFF(day, F.ExpirationDate, GETDATE()) > 0
      HAVING COUNT(*) > 0),
    '') AS Expired
FROM dbo.EmployeeMaster E
WHERE E.Employee_ID = @employee
)
GO
