IF OBJECT_ID('dbo.ONBOARDING_GRID_SHOW_EMPLOYEE_LOG', 'P') IS NOT NULL
  DROP PROCEDURE dbo.ONBOARDING_GRID_SHOW_EMPLOYEE_LOG
GO
-- What happened to the onboarding of an employee.
CREATE PROCEDURE dbo.ONBOARDING_GRID_SHOW_EMPLOYEE_LOG @sort nvarchar(100) = '1 DESC', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT create_timestamp AS Time, message_text AS Message INTO #rows
FROM dbo.ONBOARDING_LOG
WHERE employee_id = @employee
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
