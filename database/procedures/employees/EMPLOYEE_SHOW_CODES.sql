IF OBJECT_ID('dbo.EMPLOYEE_SHOW_CODES', 'P') IS NOT NULL DROP PROCEDURE dbo.EMPLOYEE_SHOW_CODES
GO
-- The master record names service areas and specialties in one text each. A merge may bring more than a text has room
-- for: these show up as soon as others have gone.
CREATE PROCEDURE dbo.EMPLOYEE_SHOW_CODES @employee char(8) AS
SET NOCOUNT ON
DECLARE @areas nvarchar(max), @specialties nvarchar(max)
SET @areas = STUFF(dbo.Joined((SELECT '/' + RTRIM(Service_Area) FROM dbo.EmployeeServiceArea
  WHERE EMPLOYEE_ID = @employee ORDER BY Service_Area FOR XML PATH(''))), 1, 1, '')
SET @specialties = STUFF(dbo.Joined((SELECT '/' + RTRIM(SpecialtyCode) FROM dbo.EmployeeSpecialty
  WHERE EMPLOYEEKEY = @employee ORDER BY SpecialtyCode FOR XML PATH(''))), 1, 1, '')
UPDATE dbo.EmployeeMaster SET service_area = @areas
WHERE Employee_ID = @employee AND LEN(@areas) <= 50 AND LEN(@areas) > LEN(ISNULL(service_area, ''))
UPDATE dbo.EmployeeMaster SET Specialty = @specialties
WHERE Employee_ID = @employee AND LEN(@specialties) <= 50 AND LEN(@specialties) > LEN(ISNULL(Specialty, ''))
GO
