-- Times of an employee's calendar.
IF OBJECT_ID('dbo.EMPLOYEE_MICRO_SCHEDULE', 'U') IS NULL
CREATE TABLE dbo.EMPLOYEE_MICRO_SCHEDULE (
    ema_id          int IDENTITY(1,1) NOT NULL,
    employee_id     char(8) NOT NULL,
    PlannerItemType nvarchar(20) NOT NULL DEFAULT 'eaAvailable',
    starttime       datetime NOT NULL,
    endtime         datetime NOT NULL,
    CONSTRAINT PK_EMPLOYEE_MICRO_SCHEDULE PRIMARY KEY (ema_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EMPLOYEE_MICRO_SCHEDULE_employee_id')
CREATE INDEX IX_EMPLOYEE_MICRO_SCHEDULE_employee_id ON dbo.EMPLOYEE_MICRO_SCHEDULE (employee_id, starttime)
GO
