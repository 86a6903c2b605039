-- Kinds of timecard reminders.
IF OBJECT_ID('dbo.portal_timecard_notify_type', 'U') IS NULL
CREATE TABLE dbo.portal_timecard_notify_type (
    Code        varchar(20) NOT NULL,
    Description varchar(100) NULL,
    screen_text varchar(1000) NULL,
    CONSTRAINT PK_portal_timecard_notify_type PRIMARY KEY (Code)
)
GO
