-- What has a time is an appointment. Reminders are set for those to come.
UPDATE dbo.Planner SET DatetimeActual = DatetimeSuggested WHERE IsTimeless = 0 AND DurationMinutes > 0
GO
UPDATE dbo.Planner SET DatetimeAlarm = DATEADD(minute, -15, DatetimeActual) WHERE DATEDIFF(day, GETDATE(), DatetimeActual) >= 5
GO
