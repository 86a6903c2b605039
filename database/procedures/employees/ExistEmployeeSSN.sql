IF OBJECT_ID('dbo.ExistEmployeeSSN', 'P') IS NOT NULL DROP PROCEDURE dbo.ExistEmployeeSSN
GO
-- How many employees other than this one have the social security number.
CREATE PROCEDURE dbo.ExistEmployeeSSN @ssn nvarchar(11), @employee char(8) AS
SET NOCOUNT ON
SELECT COUNT(*) AS Others
FROM dbo.EmployeePRMaster
WHERE SocialSecurityNumber = REPLACE(@ssn, '-', '') AND SocialSecurityNumber > '' AND Employee_ID <> @employee
GO
