-- Kinds of timecard reminders.
IF OBJECT_ID('dbo.portal_timecard_notify_type', 'U') IS NULL
CREATE TABLE dbo.portal_timecard_notify_type (
    Code        nvarchar(20) NOT NULL,
    Description nvarchar(100) NULL,
    screen_text nvarchar(1000) NULL,
    CONSTRAINT PK_portal_timecard_notify_type PRIMARY KEY (Code)
)
GO
