IF OBJECT_ID('dbo.ep_get_employee', 'P') IS NOT NULL DROP PROCEDURE dbo.ep_get_employee
GO
-- A text about an employee. NAME and FULLNAME: first and last name; NAMEADDRESSPHONE: a column for each line of the
-- address; PAYGRADE: the pay grade. No row for an unknown employee.
CREATE PROCEDURE dbo.ep_get_employee @what nvarchar(30), @employee char(8) AS
SET NOCOUNT ON
IF @what = 'NAMEADDRESSPHONE'
  SELECT RTRIM(First_Name) + ' ' + RTRIM(Last_Name) AS Name, ISNULL(Address1, '') AS Address1,
    ISNULL(Address2, '') AS Address2,
    RTRIM(ISNULL(City, '')) + ', ' + ISNULL(StateCode, '') + ' ' + ISNULL(PostalCode, '') AS CityStateZIP,
    dbo.FMTPHONE(Phone) AS Phone
  FROM dbo.EmployeeMaster
  WHERE Employee_ID = @employee
ELSE IF @what = 'PAYGRADE'
  SELECT ISNULL(G.Description, P.PayGrade) AS PayGrade
  FROM dbo.EmployeePRMaster P
  LEFT JOIN dbo.IO_PayGrade G ON G.Code = P.PayGrade
  WHERE P.Employee_ID = @employee
ELSE
  SELECT RTRIM(First_Name) + ' ' + RTRIM(Last_Name) AS Name FROM dbo.EmployeeMaster WHERE Employee_ID = @employee
GO
