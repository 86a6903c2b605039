IF OBJECT_ID('dbo.Zembo_SOVREN_FINALIZE', 'P') IS NOT NULL DROP PROCEDURE dbo.Zembo_SOVREN_FINALIZE
GO
-- Tells who has been imported; no row when nobody was. Removes what older imports have left, and proposed skills that
-- nobody has approved for 60 days.
CREATE PROCEDURE dbo.Zembo_SOVREN_FINALIZE @employee_id char(8) AS
SET NOCOUNT ON
DELETE FROM dbo.DAXTRA_PENDING_SKILLS WHERE create_timestamp < DATEADD(day, -1, GETDATE())
DELETE FROM dbo.SKILLS_DAXTRA_SKILLS WHERE mapping_status = 'T' AND create_timestamp < DATEADD(day, -60, GETDATE())
SELECT RTRIM(First_Name) + ' ' + RTRIM(Last_Name) + ', employee ' + Employee_ID + ', branch '
  + ISNULL(branch_id, '') AS Employee
FROM dbo.EmployeeMaster
WHERE Employee_ID = @employee_id
GO
