IF OBJECT_ID('dbo.GetEmployeeLastContact', 'P') IS NOT NULL DROP PROCEDURE dbo.GetEmployeeLastContact
GO
-- When the agency was last in touch with an employee, as a date, or "never".
CREATE PROCEDURE dbo.GetEmployeeLastContact @employee char(8) AS
SET NOCOUNT ON
SELECT ISNULL(dbo.fmt_date(MAX(Actual_DateTime)), 'never') AS LastContact
FROM dbo.History
WHERE Employee_ID = @employee
GO
