IF OBJECT_ID('dbo.ONBOARDING_RESET_EMPLOYEE', 'P') IS NOT NULL DROP PROCEDURE dbo.ONBOARDING_RESET_EMPLOYEE
GO
-- Deletes all that was requested and returned for the onboarding of an employee.
CREATE PROCEDURE dbo.ONBOARDING_RESET_EMPLOYEE @employee char(8) AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
BEGIN TRANSACTION
DELETE dbo.ONBOARDING_INBOUND_VALUES
WHERE onboarding_inbound_id IN (SELECT onboarding_inbound_id FROM dbo.ONBOARDING_INBOUND WHERE employee_id = @employee)
DELETE dbo.ONBOARDING_INBOUND WHERE employee_id = @employee
DELETE dbo.ONBOARDING_INBOUND_OBJECTS WHERE inbound_filename LIKE '%' + RTRIM(@employee) + '%' AND @employee > ''
DELETE dbo.ONBOARDING_OUTBOUND WHERE outbound_filename LIKE '%/' + RTRIM(@employee) + '%'
DELETE dbo.ONBOARDING_LOG WHERE employee_id = @employee
DELETE dbo.ONBOARDING_REQUESTS WHERE EMPLOYEE_ID = @employee
COMMIT TRANSACTION
GO
