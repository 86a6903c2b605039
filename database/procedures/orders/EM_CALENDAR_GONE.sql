IF OBJECT_ID('dbo.EM_CALENDAR_GONE', 'P') IS NOT NULL DROP PROCEDURE dbo.EM_CALENDAR_GONE
GO
-- The dates that an employee's calendar has set go with its last day, if that was one of those taken away.
CREATE PROCEDURE dbo.EM_CALENDAR_GONE @employee char(8), @from datetime, @to datetime AS
SET NOCOUNT ON
UPDATE dbo.EmployeeAvailability
SET Last_Date_Available = NULL,
  First_Date_Available = CASE WHEN First_Date_Available > GETDATE() THEN dbo.AgencyDay() ELSE First_Date_Available END
WHERE Employee_ID = @employee AND Last_Date_Available BETWEEN @from AND @to
  AND Last_Date_Available >= dbo.AgencyDay() -- whose last day is over stays away
  AND NOT EXISTS (SELECT * FROM dbo.EMPLOYEE_MICRO_AVAILABILITY
    WHERE EMPLOYEE_ID = @employee AND Start_Date >= dbo.AgencyDay())
GO
