-- Every call, letter, meeting and change of a record.
IF OBJECT_ID('dbo.History', 'U') IS NULL
CREATE TABLE dbo.History (
    History_ID                   char(8) NOT NULL,
    Event                        nvarchar(10) NULL,
    Event_Method                 nvarchar(10) NULL,
    Actual_DateTime              datetime NULL DEFAULT GETDATE(),
    Actual_User                  nvarchar(36) NULL,
    Agenda_DateTime              datetime NULL,
    Agenda_User                  nvarchar(36) NULL,
    Employee_ID                  char(8) NULL,
    Customer_ID                  char(8) NULL,
    Division_ID                  char(8) NULL,
    Contact_ID                   char(8) NULL,
    Order_ID                     char(8) NULL,
    Assignment_ID                char(8) NULL,
    Employee_Name                nvarchar(101) NULL,
    Customer_Name                nvarchar(100) NULL,
    Division_Name                nvarchar(100) NULL,
    Contact_Name                 nvarchar(101) NULL,
    Event_Additional             nvarchar(255) NULL,
    InternetSMTPSubject          nvarchar(510) NULL,
    Comment                      nvarchar(max) NULL,
    AttachBinary                 image NULL,
    AttachType                   nvarchar(256) NULL,
    IsAttachResume               bit NULL,
    AttachExtension              nvarchar(8) NULL,
    MoodIndicator                nvarchar(4) NULL DEFAULT 'B',
    AutoPlanningStatus           nvarchar(3) NULL DEFAULT 'NO',
    SalesClassification          nvarchar(10) NULL,
    IsSMTPEmployee               bit NOT NULL DEFAULT 0,
    IsSMTPContact                bit NOT NULL DEFAULT 0,
    IsSMTPOrderTaken             bit NOT NULL DEFAULT 0,
    IsSMTPOrderStart             bit NOT NULL DEFAULT 0,
    IsSMTPOrderSupervisor        bit NOT NULL DEFAULT 0,
    IsSMTPCustomer               bit NOT NULL DEFAULT 0,
    IsSMTPDivision               bit NOT NULL DEFAULT 0,
    SMTPOther                    nvarchar(255) NULL,
    IsPayrollRelated             bit NOT NULL DEFAULT 0,
    healthcare_date              datetime NULL,
    healthcare_reason            nvarchar(10) NULL,
    healthcare_tax_group_company nvarchar(15) NULL,
    CreateDateTime               datetime NOT NULL DEFAULT GETDATE(),
    CreateUser                   nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    ModifyDateTime               datetime NOT NULL DEFAULT GETDATE(),
    ModifyUser                   nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    CONSTRAINT PK_History PRIMARY KEY (History_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_History_Employee_ID')
CREATE INDEX IX_History_Employee_ID ON dbo.History (Employee_ID, Actual_DateTime)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_History_Customer_ID')
CREATE INDEX IX_History_Customer_ID ON dbo.History (Customer_ID, Actual_DateTime)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_History_Division_ID')
CREATE INDEX IX_History_Division_ID ON dbo.History (Division_ID, Actual_DateTime)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_History_Contact_ID')
CREATE INDEX IX_History_Contact_ID ON dbo.History (Contact_ID, Actual_DateTime)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_History_Order_ID')
CREATE INDEX IX_History_Order_ID ON dbo.History (Order_ID, Actual_DateTime)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_History_Assignment_ID')
CREATE INDEX IX_History_Assignment_ID ON dbo.History (Assignment_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_History_Actual_User')
CREATE INDEX IX_History_Actual_User ON dbo.History (Actual_User, Actual_DateTime)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_History_Event')
CREATE INDEX IX_History_Event ON dbo.History (Event)
GO
-- Who may not edit payroll reads and deletes what concerns nobody's pay: it is in hiring.History.
DENY DELETE ON dbo.History TO KORVEL_KEEPER, KORVEL_NOPAYEDIT
GO
DENY SELECT ON dbo.History (Comment, InternetSMTPSubject, Event_Additional, AttachBinary, AttachType)
  TO KORVEL_NOPAYEDIT
GO
