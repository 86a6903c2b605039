-- Contacts at customers.
IF OBJECT_ID('dbo.ContactMaster', 'U') IS NULL
CREATE TABLE dbo.ContactMaster (
    Contact_ID                  char(8) NOT NULL,
    Division_ID                 char(8) NULL,
    Salutation                  varchar(20) NULL,
    First_Name                  varchar(50) NULL,
    Middle_Name                 varchar(50) NULL,
    Last_Name                   varchar(50) NULL,
    Suffix                      varchar(15) NULL,
    NickName                    varchar(50) NULL,
    Title                       varchar(50) NULL,
    WebRegistrationCode         varchar(30) NULL,
    InternetSMTPEmail           varchar(100) NULL,
    MobilePhone                 varchar(20) NULL,
    ApprovalPending             datetime NULL,
    INACTIVE                    bit NOT NULL DEFAULT 0,
    PERSON_ID                   char(8) NULL,
    Phone                       varchar(20) NULL,
    Phone_Extension             varchar(10) NULL,
    Facsimile                   varchar(20) NULL,
    Address1                    varchar(50) NULL,
    Address2                    varchar(50) NULL,
    City                        varchar(50) NULL,
    StateCode                   varchar(4) NULL,
    PostalCode                  varchar(10) NULL,
    PostalCodePlus              varchar(4) NULL,
    County                      varchar(10) NULL,
    Country                     varchar(10) NULL,
    GeoLocationKey              int NULL DEFAULT 0,
    InternetHTTPWeb             varchar(200) NULL,
    Auto_Planning               varchar(10) NULL,
    Best_Call_Time              varchar(10) NULL,
    UserOwner                   varchar(36) NULL,
    Mail_Stop                   varchar(50) NULL,
    Birthday                    varchar(5) NULL,
    Auto_Planning_Next_Date     datetime NULL,
    IsPrimaryContact            bit NOT NULL DEFAULT 0,
    ApprovalPendingType         varchar(36) NULL,
    ZozuDudidUUID               int NULL,
    user_defined_1              varchar(50) NULL,
    user_defined_2              varchar(50) NULL,
    user_defined_3              varchar(50) NULL,
    email_address_1             varchar(100) NULL,
    Email_address_2             varchar(100) NULL,
    EMAIL_Address_Label_1       varchar(18) NULL,
    EMAIL_Address_Label_2       varchar(18) NULL,
    sourceDate                  datetime NULL,
    Source                      varchar(10) NULL,
    SourceComment               varchar(50) NULL,
    Profile                     varchar(4096) NULL,
    email_2                     varchar(100) NULL,
    alternate_timecard_approver char(8) NULL,
    InternetPassword            varchar(30) NULL,
    WebAccount                  varchar(100) NULL,
    CreateDatetime              datetime NOT NULL DEFAULT GETDATE(),
    CreateUser                  varchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    ModifyDatetime              datetime NOT NULL DEFAULT GETDATE(),
    ModifyUser                  varchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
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
