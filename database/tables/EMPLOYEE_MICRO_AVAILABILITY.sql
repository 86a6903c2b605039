-- Quarter hours of a day on which an employee can work: A available, - not. CurrentBitmask leaves out the hours that
-- are taken.
IF OBJECT_ID('dbo.EMPLOYEE_MICRO_AVAILABILITY', 'U') IS NULL
CREATE TABLE dbo.EMPLOYEE_MICRO_AVAILABILITY (
    ema_id            bigint IDENTITY(1,1) NOT NULL,
    EMPLOYEE_ID       char(8) NULL,
    Start_Date        datetime NULL,
    available_minutes int NULL DEFAULT 0,
    Bitmask           char(96) NULL,
    CurrentBitmask    char(96) NULL,
    CONSTRAINT PK_EMPLOYEE_MICRO_AVAILABILITY PRIMARY KEY (ema_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EMPLOYEE_MICRO_AVAILABILITY_EMPLOYEE_ID')
CREATE UNIQUE INDEX IX_EMPLOYEE_MICRO_AVAILABILITY_EMPLOYEE_ID ON dbo.EMPLOYEE_MICRO_AVAILABILITY (EMPLOYEE_ID, Start_Date)
GO
