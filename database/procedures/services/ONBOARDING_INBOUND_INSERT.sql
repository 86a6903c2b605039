IF OBJECT_ID('dbo.ONBOARDING_INBOUND_INSERT', 'P') IS NOT NULL DROP PROCEDURE dbo.ONBOARDING_INBOUND_INSERT
GO
-- Opens the record of what an employee has answered: its number, or -1 for an unknown employee.
CREATE PROCEDURE dbo.ONBOARDING_INBOUND_INSERT @employee char(8), @provider nvarchar(10) AS
SET NOCOUNT ON
IF NOT EXISTS (SELECT * FROM dbo.EmployeeMaster WHERE Employee_ID = @employee)
BEGIN
  SELECT -1 AS onboarding_inbound_id
  RETURN
END
INSERT INTO dbo.ONBOARDING_INBOUND (onboarding_vendor_id, employee_id) VALUES (@provider, @employee)
SELECT CONVERT(int, SCOPE_IDENTITY()) AS onboarding_inbound_id
GO
