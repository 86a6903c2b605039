-- Contacts at customers.
IF OBJECT_ID('dbo.ContactMaster', 'U') IS NULL
CREATE TABLE dbo.ContactMaster (
    Contact_ID                  char(8) NOT NULL,
    Division_ID                 char(8) NULL,
    Salutation                  nvarchar(20) NULL,
    First_Name                  nvarchar(50) NULL,
    Middle_Name                 nvarchar(50) NULL,
    Last_Name                   nvarchar(50) NULL,
    Suffix                      nvarchar(15) NULL,
    NickName                    nvarchar(50) NULL,
    Title                       nvarchar(50) NULL,
    WebRegistrationCode         nvarchar(30) NULL,
    InternetSMTPEmail           nvarchar(100) NULL,
    MobilePhone                 nvarchar(20) NULL,
    ApprovalPending             datetime NULL,
    INACTIVE                    bit NOT NULL DEFAULT 0,
    PERSON_ID                   char(8) NULL,
    Phone                       nvarchar(20) NULL,
    Phone_Extension             nvarchar(10) NULL,
    Facsimile                   nvarchar(20) NULL,
    Address1                    nvarchar(50) NULL,
    Address2                    nvarchar(50) NULL,
    City                        nvarchar(50) NULL,
    StateCode                   nvarchar(4) NULL,
    PostalCode                  nvarchar(10) NULL,
    PostalCodePlus              nvarchar(4) NULL,
    County                      nvarchar(10) NULL,
    Country                     nvarchar(10) NULL,
    GeoLocationKey              int NULL DEFAULT 0,
    InternetHTTPWeb             nvarchar(200) NULL,
    Auto_Planning               nvarchar(10) NULL,
    Best_Call_Time              nvarchar(10) NULL,
    UserOwner                   nvarchar(36) NULL,
    Mail_Stop                   nvarchar(50) NULL,
    Birthday                    nvarchar(5) NULL,
    Auto_Planning_Next_Date     datetime NULL,
    IsPrimaryContact            bit NOT NULL DEFAULT 0,
    ApprovalPendingType         nvarchar(36) NULL,
    ZozuDudidUUID               int NULL,
    user_defined_1              nvarchar(50) NULL,
    user_defined_2              nvarchar(50) NULL,
    user_defined_3              nvarchar(50) NULL,
    email_address_1             nvarchar(100) NULL,
    Email_address_2             nvarchar(100) NULL,
    EMAIL_Address_Label_1       nvarchar(18) NULL,
    EMAIL_Address_Label_2       nvarchar(18) NULL,
    sourceDate                  datetime NULL,
    Source                      nvarchar(10) NULL,
    SourceComment               nvarchar(50) NULL,
    Profile                     nvarchar(max) NULL,
    email_2                     nvarchar(100) NULL,
    alternate_timecard_approver char(8) NULL,
    InternetPassword            nvarchar(30) NULL,
    WebAccount                  nvarchar(100) NULL,
    CreateDatetime              datetime NOT NULL DEFAULT GETDATE(),
    CreateUser                  nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    ModifyDatetime              datetime NOT NULL DEFAULT GETDATE(),
    ModifyUser                  nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    CONSTRAINT PK_ContactMaster PRIMARY KEY (Contact_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_ContactMaster_Division_ID')
CREATE INDEX IX_ContactMaster_Division_ID ON dbo.ContactMaster (Division_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_ContactMaster_Last_Name')
CREATE INDEX IX_ContactMaster_Last_Name ON dbo.ContactMaster (Last_Name, First_Name)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_ContactMaster_PERSON_ID')
CREATE INDEX IX_ContactMaster_PERSON_ID ON dbo.ContactMaster (PERSON_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_ContactMaster_InternetSMTPEmail')
CREATE INDEX IX_ContactMaster_InternetSMTPEmail ON dbo.ContactMaster (InternetSMTPEmail)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_ContactMaster_Phone')
CREATE INDEX IX_ContactMaster_Phone ON dbo.ContactMaster (Phone)
GO
DENY SELECT ON dbo.ContactMaster (InternetPassword) TO KORVEL_NOPIN
GO
