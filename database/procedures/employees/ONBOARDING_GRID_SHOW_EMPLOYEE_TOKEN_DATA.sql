IF OBJECT_ID('dbo.ONBOARDING_GRID_SHOW_EMPLOYEE_TOKEN_DATA', 'P') IS NOT NULL
  DROP PROCEDURE dbo.ONBOARDING_GRID_SHOW_EMPLOYEE_TOKEN_DATA
GO
-- Fields that the onboarding service has returned for an employee, for whom a group lets see them.
CREATE PROCEDURE dbo.ONBOARDING_GRID_SHOW_EMPLOYEE_TOKEN_DATA @sort nvarchar(100) = '1', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT V.field_name AS Field, V.value AS Value, I.create_timestamp AS Received
INTO #rows
FROM dbo.ONBOARDING_INBOUND I JOIN dbo.ONBOARDING_INBOUND_VALUES V ON V.onboarding_inbound_id = I.onboarding_inbound_id
WHERE I.employee_id = @employee AND dbo.AccessTo('EM01-ONBOARDTAB-FIELDTAB') = 0
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
