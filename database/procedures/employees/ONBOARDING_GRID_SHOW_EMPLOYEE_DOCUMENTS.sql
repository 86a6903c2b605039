IF OBJECT_ID('dbo.ONBOARDING_GRID_SHOW_EMPLOYEE_DOCUMENTS', 'P') IS NOT NULL
  DROP PROCEDURE dbo.ONBOARDING_GRID_SHOW_EMPLOYEE_DOCUMENTS
GO
-- Documents that the onboarding service has returned for an employee.
CREATE PROCEDURE dbo.ONBOARDING_GRID_SHOW_EMPLOYEE_DOCUMENTS @sort nvarchar(100) = '1', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT D.inbound_filename AS [File], D.create_timestamp AS Received, CONVERT(int, D.is_processed) AS Processed
INTO #rows
FROM dbo.ONBOARDING_INBOUND_OBJECTS D
WHERE D.IsBadFile = 0 AND D.inbound_filename LIKE '%' + RTRIM(@employee) + '%'
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
