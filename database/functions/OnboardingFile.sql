IF OBJECT_ID('dbo.OnboardingFile', 'FN') IS NOT NULL DROP FUNCTION dbo.OnboardingFile
GO
-- What an onboarding service is told of a new employee: a line of names, and a line with their values.
CREATE FUNCTION dbo.OnboardingFile (@employee char(8)) RETURNS nvarchar(4000) AS
BEGIN
  DECLARE @values nvarchar(4000)
  SELECT @values = RTRIM(Employee_ID) + '|' + ISNULL(First_Name, '') + '|' + ISNULL(Middle_Name, '') + '|'
    + ISNULL(Last_Name, '') + '|' + ISNULL(Address1, '') + '|' + ISNULL(Address2, '') + '|' + ISNULL(City, '') + '|'
    + ISNULL(StateCode, '') + '|' + ISNULL(PostalCode, '') + '|' + ISNULL(Phone, '') + '|'
    + ISNULL(InternetSMTPEmail, '')
  FROM dbo.EmployeeMaster
  WHERE Employee_ID = @employee
  RETURN 'VASK_EID|FirstName|MiddleName|LastName|Address1|Address2|City|State|PostalCode|Phone|Email' + CHAR(13)
    + CHAR(10) + @values + CHAR(13) + CHAR(10)
END
GO
