IF OBJECT_ID('dbo.ExistEmployeeSSN', 'P') IS NOT NULL DROP PROCEDURE dbo.ExistEmployeeSSN
GO
-- How many employees other than this one have the social security number. Who may see these numbers is told whose it is.
CREATE PROCEDURE dbo.ExistEmployeeSSN @ssn nvarchar(11), @employee char(8) AS
SET NOCOUNT ON
EXEC dbo.SSN_GUESSED
SELECT COUNT(*) AS Others,
  CASE
    WHEN IS_MEMBER('KORVEL_NOSSN') = 1 THEN ''
    ELSE MAX(RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) + ' (' + E.Employee_ID + ')')
  END AS Holder
FROM dbo.EmployeePRMaster P
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = P.Employee_ID
WHERE P.SocialSecurityNumber = REPLACE(@ssn, '-', '') AND P.SocialSecurityNumber > '' AND P.Employee_ID <> @employee
GO
