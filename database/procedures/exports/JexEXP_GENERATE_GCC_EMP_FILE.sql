IF OBJECT_ID('dbo.JexEXP_GENERATE_GCC_EMP_FILE', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEXP_GENERATE_GCC_EMP_FILE
GO
-- Employees with a paycard that were changed since the last export, for the card's provider: card number, employee
-- number, last, first and middle name, both address lines, city, state, postal code, telephone, birth date, social
-- security number (its last digits alone for a user who may not see more), email, and A for an active card or I.
CREATE PROCEDURE dbo.JexEXP_GENERATE_GCC_EMP_FILE AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @since datetime
SELECT @since = ISNULL(MAX(LastDateTime), '19000101') FROM dbo.PR_EXPORT_HIGHWATER WHERE Name = 'GCCEmpChanges'
SELECT M.PayCard_AccountNumber, E.EmployeeNumber, E.Last_Name, E.First_Name, E.Middle_Name, E.Address1, E.Address2,
  E.City, E.StateCode, E.PostalCode, dbo.DigitsOnly(E.Phone) AS Phone, CONVERT(nvarchar(10), M.Birthdate, 101) AS Birth,
  dbo.FMTSSN(M.SocialSecurityNumber) AS SSN, E.InternetSMTPEmail, CASE M.PayCard_Activated WHEN 1 THEN 'A' ELSE 'I'
  END AS Card
FROM dbo.EmployeePRMaster M JOIN dbo.EmployeeMaster E ON E.Employee_ID = M.Employee_ID
WHERE M.PayCard_AccountNumber > '' AND (M.ModifyDatetime >= @since OR E.ModifyDatetime >= @since)
ORDER BY E.Last_Name, E.First_Name, E.Employee_ID
GO
