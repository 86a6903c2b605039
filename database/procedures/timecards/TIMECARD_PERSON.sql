IF OBJECT_ID('dbo.TIMECARD_PERSON', 'P') IS NOT NULL DROP PROCEDURE dbo.TIMECARD_PERSON
GO
-- How many assignments of this number belong to the person with this social security number: imports name both. People
-- write it with dashes; spreadsheets leave out the zeros that it begins with.
CREATE PROCEDURE dbo.TIMECARD_PERSON @assignment int, @ssn nvarchar(20) AS
SET NOCOUNT ON
DECLARE @found int
SET @ssn = REPLACE(@ssn, '-', '')
IF LEN(@ssn) IN (7, 8) SET @ssn = RIGHT('00' + @ssn, 9)
SELECT @found = COUNT(*)
FROM dbo.OrderAssignment A JOIN dbo.EmployeePRMaster E ON E.Employee_ID = A.Employee_ID
WHERE A.AssignmentNumber = @assignment AND E.SocialSecurityNumber = @ssn
IF @found = 0 EXEC dbo.SSN_GUESSED -- files name the right ones
SELECT @found AS Found
GO
