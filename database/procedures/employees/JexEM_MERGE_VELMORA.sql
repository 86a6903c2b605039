IF OBJECT_ID('dbo.JexEM_MERGE_VELMORA', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEM_MERGE_VELMORA
GO
-- Takes a submission over into the employee who is on file already, and removes it: the values that it brings replace
-- the older ones, its lists are added to those of the employee.
CREATE PROCEDURE dbo.JexEM_MERGE_VELMORA @submission char(8), @employee char(8) AS
SET NOCOUNT ON
IF @submission = @employee OR NOT EXISTS (SELECT * FROM dbo.EmployeeMaster WHERE Employee_ID = @employee)
BEGIN
  RAISERROR ('There is no other employee to merge the submission with.', 16, 1)
  RETURN
END
BEGIN TRANSACTION
UPDATE E SET Address1 = ISNULL(N.Address1, E.Address1), Address2 = CASE WHEN N.Address1 > '' THEN N.Address2 ELSE E.Address2 END, PostalCode = ISNULL(N.PostalCode, E.PostalCode),
  PostalCodePlus = CASE WHEN N.PostalCode > '' THEN N.PostalCodePlus ELSE E.PostalCodePlus END, GeoLocationKey = CASE WHEN N.GeoLocationKey > 0 THEN N.GeoLocationKey ELSE E.GeoLocationKey END,
  Phone = ISNULL(N.Phone, E.Phone), MobilePhone = ISNULL(N.MobilePhone, E.MobilePhone), InternetSMTPEmail = ISNULL(N.InternetSMTPEmail, E.InternetSMTPEmail),
  Phone2 = COALESCE(NULLIF(E.Phone2, ''), N.Phone2), Phone3 = COALESCE(NULLIF(E.Phone3, ''), N.Phone3), email_2 = COALESCE(NULLIF(E.email_2, ''), N.email_2),
  ApprovalPending = NULL, ApprovalPendingType = NULL
FROM dbo.EmployeeMaster E JOIN dbo.EmployeeMaster N ON N.Employee_ID = @submission WHERE E.Employee_ID = @employee

-- Records of which there is one an employee: that of the submission replaces the older one.
IF EXISTS (SELECT * FROM dbo.EmployeeApplication WHERE Employee_ID = @submission)
BEGIN
  DELETE dbo.EmployeeApplication WHERE Employee_ID = @employee
  UPDATE dbo.EmployeeApplication SET Employee_ID = @employee WHERE Employee_ID = @submission
END
IF EXISTS (SELECT * FROM dbo.EmployeeAvailability WHERE Employee_ID = @submission)
BEGIN
  DELETE dbo.EmployeeAvailability WHERE Employee_ID = @employee
  UPDATE dbo.EmployeeAvailability SET Employee_ID = @employee WHERE Employee_ID = @submission
END
IF EXISTS (SELECT * FROM dbo.Resume WHERE Employee_ID = @submission AND Resume_Text IS NOT NULL)
BEGIN
  DELETE dbo.Resume WHERE Employee_ID = @employee
  UPDATE dbo.Resume SET Employee_ID = @employee WHERE Employee_ID = @submission
END

-- Lists: what the employee does not have yet is added.
UPDATE dbo.EmployeeEducation SET employee_id = @employee WHERE employee_id = @submission
  AND NOT EXISTS (SELECT * FROM dbo.EmployeeEducation O WHERE O.employee_id = @employee AND O.institution_name = EmployeeEducation.institution_name)
UPDATE dbo.EmployeePastEmployer SET employee_id = @employee WHERE employee_id = @submission
  AND NOT EXISTS (SELECT * FROM dbo.EmployeePastEmployer O WHERE O.employee_id = @employee AND O.Company_Name = EmployeePastEmployer.Company_Name AND O.Start_Date = EmployeePastEmployer.Start_Date)
UPDATE dbo.EmployeeSkill SET EMPLOYEE_ID = @employee WHERE EMPLOYEE_ID = @submission
  AND Skill_ID NOT IN (SELECT O.Skill_ID FROM dbo.EmployeeSkill O WHERE O.EMPLOYEE_ID = @employee)
UPDATE dbo.EmployeeSpecialty SET EMPLOYEEKEY = @employee WHERE EMPLOYEEKEY = @submission
  AND SpecialtyCode NOT IN (SELECT O.SpecialtyCode FROM dbo.EmployeeSpecialty O WHERE O.EMPLOYEEKEY = @employee)
UPDATE dbo.EmployeeServiceArea SET EMPLOYEE_ID = @employee WHERE EMPLOYEE_ID = @submission
  AND Service_Area NOT IN (SELECT O.Service_Area FROM dbo.EmployeeServiceArea O WHERE O.EMPLOYEE_ID = @employee)
UPDATE dbo.EmployeeCredentials SET Employee_ID = @employee WHERE Employee_ID = @submission
  AND Credential_ID NOT IN (SELECT O.Credential_ID FROM dbo.EmployeeCredentials O WHERE O.Employee_ID = @employee)
UPDATE dbo.EmployeeTestScore SET Employee_ID = @employee WHERE Employee_ID = @submission AND NOT EXISTS (SELECT * FROM dbo.EmployeeTestScore WHERE Employee_ID = @employee)
UPDATE dbo.EmployeePRMaster SET Employee_ID = @employee WHERE Employee_ID = @submission AND NOT EXISTS (SELECT * FROM dbo.EmployeePRMaster WHERE Employee_ID = @employee)
UPDATE dbo.Planner SET EmployeeKey = @employee WHERE EmployeeKey = @submission
-- The record names service areas and specialties too, as far as there is room.
DECLARE @areas varchar(1000), @specialties varchar(1000)
SELECT @areas = ISNULL(@areas + '/', '') + RTRIM(Service_Area) FROM dbo.EmployeeServiceArea WHERE EMPLOYEE_ID = @employee
SELECT @specialties = ISNULL(@specialties + '/', '') + RTRIM(SpecialtyCode) FROM dbo.EmployeeSpecialty WHERE EMPLOYEEKEY = @employee
UPDATE dbo.EmployeeMaster SET service_area = CASE WHEN LEN(@areas) <= 50 THEN @areas ELSE service_area END,
  Specialty = CASE WHEN LEN(@specialties) <= 50 THEN @specialties ELSE Specialty END WHERE Employee_ID = @employee
UPDATE dbo.History SET Employee_ID = @employee WHERE Employee_ID = @submission
UPDATE dbo.portal_jobs_applied SET Employee_ID = @employee WHERE Employee_ID = @submission
  AND Order_ID NOT IN (SELECT O.Order_ID FROM dbo.portal_jobs_applied O WHERE O.Employee_ID = @employee)
EXEC dbo.DELETE_EMPLOYEE @submission
IF EXISTS (SELECT * FROM dbo.EmployeeMaster WHERE Employee_ID = @submission) -- refused: it is more than a submission
  ROLLBACK TRANSACTION
ELSE
  COMMIT TRANSACTION
GO
