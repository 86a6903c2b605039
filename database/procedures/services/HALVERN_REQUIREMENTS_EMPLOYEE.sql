IF OBJECT_ID('dbo.HALVERN_REQUIREMENTS_EMPLOYEE', 'P') IS NOT NULL DROP PROCEDURE dbo.HALVERN_REQUIREMENTS_EMPLOYEE
GO
-- Whether an employee may go to the timesheet service: GOOD, or what is missing, for the user.
CREATE PROCEDURE dbo.HALVERN_REQUIREMENTS_EMPLOYEE @id char(8), @name nvarchar(150) AS
SET NOCOUNT ON
SELECT dbo.MissingDetails(@name, Address1, City, ISNULL(NULLIF(Phone, ''), MobilePhone), InternetSMTPEmail)
FROM dbo.EmployeeMaster
WHERE Employee_ID = @id
GO
