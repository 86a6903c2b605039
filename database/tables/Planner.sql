-- Tasks and appointments. Without DatetimeActual an item is a task.
IF OBJECT_ID('dbo.Planner', 'U') IS NULL
CREATE TABLE dbo.Planner (
    PlannerKey            char(8) NOT NULL,
    UserOwner             nvarchar(36) NULL,
    Subject               nvarchar(510) NULL,
    Comment               nvarchar(max) NULL,
    EventCode             nvarchar(10) NULL,
    DatetimeSuggested     datetime NULL,
    DatetimeActual        datetime NULL,
    DurationMinutes       int NULL,
    DatetimeAlarm         datetime NULL,
    IsCompleted           bit NOT NULL DEFAULT 0,
    IsTimeless            bit NOT NULL DEFAULT 0,
    EmployeeKey           char(8) NULL,
    CustomerKey           char(8) NULL,
    DivisionKey           char(8) NULL,
    ContactKey            char(8) NULL,
    OrderKey              char(8) NULL,
    AssignmentKey         char(8) NULL,
    SMTPOther             nvarchar(255) NULL,
    AttachBinary          image NULL,
    AttachType            nvarchar(255) NULL,
    IsAttachResume        bit NULL,
    IsManaged             bit NOT NULL DEFAULT 0,
    HistoryKey            char(8) NULL,
    IsSMTPEmployee        bit NOT NULL DEFAULT 0,
    IsSMTPCustomer        bit NOT NULL DEFAULT 0,
    IsSMTPDivision        bit NOT NULL DEFAULT 0,
    IsSMTPContact         bit NOT NULL DEFAULT 0,
    IsSMTPOrderTaken      bit NOT NULL DEFAULT 0,
    IsSMTPOrderStart      bit NOT NULL DEFAULT 0,
    IsSMTPOrderSupervisor bit NOT NULL DEFAULT 0,
    CreateDateTime        datetime NOT NULL DEFAULT GETDATE(),
    CreateUser            nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    ModifyDateTime        datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_Planner PRIMARY KEY (PlannerKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_Planner_UserOwner')
CREATE INDEX IX_Planner_UserOwner ON dbo.Planner (UserOwner, DatetimeSuggested)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_Planner_DatetimeAlarm')
CREATE INDEX IX_Planner_DatetimeAlarm ON dbo.Planner (UserOwner, DatetimeAlarm)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_Planner_EmployeeKey')
CREATE INDEX IX_Planner_EmployeeKey ON dbo.Planner (EmployeeKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_Planner_CustomerKey')
CREATE INDEX IX_Planner_CustomerKey ON dbo.Planner (CustomerKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_Planner_DivisionKey')
CREATE INDEX IX_Planner_DivisionKey ON dbo.Planner (DivisionKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_Planner_ContactKey')
CREATE INDEX IX_Planner_ContactKey ON dbo.Planner (ContactKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_Planner_OrderKey')
CREATE INDEX IX_Planner_OrderKey ON dbo.Planner (OrderKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_Planner_AssignmentKey')
CREATE INDEX IX_Planner_AssignmentKey ON dbo.Planner (AssignmentKey)
GO
