IF OBJECT_ID('dbo.ExistEmployeeSSN', 'P') IS NOT NULL DROP PROCEDURE dbo.ExistEmployeeSSN
GO
-- How many employees other than this one have the social security number. Who may not see these numbers could find one
-- out by trying them all: such questions wait, one after the other.
CREATE PROCEDURE dbo.ExistEmployeeSSN @ssn nvarchar(11), @employee char(8) AS
SET NOCOUNT ON
IF IS_MEMBER('KORVEL_NOSSN') = 1
BEGIN
  EXEC sp_getapplock 'Social security numbers', 'Exclusive', 'Session'
  WAITFOR DELAY '00:00:00.300'
  EXEC sp_releaseapplock 'Social security numbers', 'Session'
END
SELECT COUNT(*) AS Others
FROM dbo.EmployeePRMaster
WHERE SocialSecurityNumber = REPLACE(@ssn, '-', '') AND SocialSecurityNumber > '' AND Employee_ID <> @employee
GO
