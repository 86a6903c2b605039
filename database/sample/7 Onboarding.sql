-- New employees who have their papers to fill in.
INSERT INTO dbo.ONBOARDING_REQUESTS (EMPLOYEE_ID, last_status, last_status_datetime)
SELECT Employee_ID, CASE Employee_ID WHEN '00000152' THEN '200' ELSE '100' END, DATEADD(day, -CONVERT(int, Employee_ID) % 7, GETDATE()) FROM dbo.EmployeeMaster WHERE Employee_ID IN ('00000151', '00000152', '00000153')
GO
