-- What the onboarding service has done for an employee.
IF OBJECT_ID('dbo.ONBOARDING_LOG', 'U') IS NULL
CREATE TABLE dbo.ONBOARDING_LOG (
    LogKey           int IDENTITY(1,1) NOT NULL,
    employee_id      char(8) NOT NULL,
    message_text     nvarchar(1000) NULL,
    create_timestamp datetime NULL DEFAULT GETDATE(),
    CONSTRAINT PK_ONBOARDING_LOG PRIMARY KEY (LogKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_ONBOARDING_LOG_employee_id')
CREATE INDEX IX_ONBOARDING_LOG_employee_id ON dbo.ONBOARDING_LOG (employee_id)
GO
