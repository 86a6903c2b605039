-- Employees and applicants. The counts of assignments are kept by the trigger on OrderAssignment.
IF OBJECT_ID('dbo.EmployeeMaster', 'U') IS NULL
CREATE TABLE dbo.EmployeeMaster (
    Employee_ID                        char(8) NOT NULL,
    EmployeeNumber                     int NULL,
    Status                             varchar(10) NULL DEFAULT '1',
    branch_id                          varchar(8) NULL,
    Salutation                         varchar(20) NULL,
    First_Name                         varchar(50) NULL,
    Middle_Name                        varchar(50) NULL,
    Last_Name                          varchar(50) NULL,
    NickName                           varchar(50) NULL,
    Classification                     varchar(10) NULL,
    service_area                       varchar(50) NULL,
    Specialty                          varchar(50) NULL,
    Address1                           varchar(50) NULL,
    Address2                           varchar(50) NULL,
    City                               varchar(50) NULL,
    StateCode                          varchar(4) NULL,
    PostalCode                         varchar(10) NULL,
    PostalCodePlus                     varchar(4) NULL,
    County                             varchar(10) NULL,
    Country                            varchar(10) NULL,
    GeoLocationKey                     int NULL DEFAULT 0,
    Phone                              varchar(20) NULL,
    Phone2                             varchar(20) NULL,
    Phone2Label                        varchar(15) NULL,
    Phone3                             varchar(20) NULL,
    Phone3Label                        varchar(15) NULL,
    MobilePhone                        varchar(20) NULL,
    SMSCarrier                         varchar(10) NULL,
    Facsimile                          varchar(20) NULL,
    InternetSMTPEmail                  varchar(100) NULL,
    email_2                            varchar(100) NULL,
    InternetHTTPWeb                    varchar(200) NULL,
    InternetHTTPWeb2                   varchar(200) NULL,
    ResidenceAddress1                  varchar(50) NULL,
    ResidenceAddress2                  varchar(50) NULL,
    ResidenceCity                      varchar(50) NULL,
    ResidenceStateCode                 varchar(4) NULL,
    ResidencePostalCode                varchar(10) NULL,
    ResidencePostalCodePlus            varchar(4) NULL,
    ResidenceCounty                    varchar(10) NULL,
    ResidenceCountry                   varchar(10) NULL,
    ResidenceGeoLocationKey            int NULL DEFAULT 0,
    UserOwner                          varchar(36) NULL,
    WebRegistrationCode                varchar(30) NULL,
    PlacementTemporary                 bit NOT NULL DEFAULT 0,
    PlacementContract                  bit NOT NULL DEFAULT 0,
    PlacementTemporaryToHire           bit NOT NULL DEFAULT 0,
    PlacementOther                     bit NOT NULL DEFAULT 0,
    PlacementCareer                    bit NOT NULL DEFAULT 0,
    PlacementComment                   varchar(50) NULL,
    Source                             varchar(10) NULL,
    Sourcecomment                      varchar(50) NULL,
    sourceDate                         datetime NULL,
    InternetPassword                   varchar(30) NULL,
    UserDefined1                       varchar(50) NULL,
    UserDefined2                       varchar(50) NULL,
    UserDefined3                       varchar(50) NULL,
    UserDefined4                       varchar(100) NULL,
    userdefined5                       varchar(100) NULL,
    UserDefined4Label                  varchar(17) NULL,
    UserDefined5Label                  varchar(17) NULL,
    alert_message                      varchar(255) NULL,
    EmergencyContact_First_Name        varchar(50) NULL,
    EmergencyContact_Last_Name         varchar(50) NULL,
    EmergencyContact_Address1          varchar(50) NULL,
    EmergencyContact_Address2          varchar(50) NULL,
    EmergencyContact_PostalCode        varchar(10) NULL,
    EmergencyContact_PostalCodePlus    varchar(4) NULL,
    EmergencyContact_GeoLocationKey    int NULL DEFAULT 0,
    EmergencyContact_PhoneWork         varchar(20) NULL,
    EmergencyContact_PhoneEvening      varchar(20) NULL,
    EmergencyContact_PhoneDaytime      varchar(20) NULL,
    EmergencyContact_Relationship      varchar(254) NULL,
    EmergencyContact_Email             varchar(100) NULL,
    Assignment_Active_Count            int NOT NULL DEFAULT 0,
    Assignment_Active_SoftBooked_Count int NOT NULL DEFAULT 0,
    CALC_Estimated_End                 datetime NULL,
    WebAccount                         varchar(100) NULL,
    hotdate                            datetime NULL,
    hotcomment                         varchar(254) NULL,
    IsManageTimecard                   bit NOT NULL DEFAULT 0,
    IsManageExpenses                   bit NOT NULL DEFAULT 0,
    IsManageBio                        bit NOT NULL DEFAULT 0,
    IsManageSkills                     bit NOT NULL DEFAULT 0,
    IsManageCalendar                   bit NOT NULL DEFAULT 0,
    IsManageSchedule                   bit NOT NULL DEFAULT 0,
    ApprovalPending                    datetime NULL,
    ApprovalPendingType                varchar(30) NULL,
    PERSON_ID                          char(8) NULL,
    ZozuDudidId                        int NULL DEFAULT 0,
    DynamicsKey                        varchar(20) NULL,
    HoursAvailable                     decimal(9,2) NOT NULL DEFAULT 0,
    Assignment_Total_Count             int NOT NULL DEFAULT 0,
    CreateDatetime                     datetime NOT NULL DEFAULT GETDATE(),
    CreateUser                         varchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    ModifyDatetime                     datetime NOT NULL DEFAULT GETDATE(),
    ModifyUser                         varchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    CONSTRAINT PK_EmployeeMaster PRIMARY KEY (Employee_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeMaster_Last_Name')
CREATE INDEX IX_EmployeeMaster_Last_Name ON dbo.EmployeeMaster (Last_Name, First_Name)
GO
-- Whom matches begin with: those of a branch who are free.
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeMaster_Free')
CREATE INDEX IX_EmployeeMaster_Free ON dbo.EmployeeMaster (branch_id, Status, Assignment_Active_Count, Employee_ID)
GO
IF EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeMaster_branch_id') DROP INDEX IX_EmployeeMaster_branch_id ON dbo.EmployeeMaster
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeMaster_Status')
CREATE INDEX IX_EmployeeMaster_Status ON dbo.EmployeeMaster (Status)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeMaster_PERSON_ID')
CREATE INDEX IX_EmployeeMaster_PERSON_ID ON dbo.EmployeeMaster (PERSON_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeMaster_EmployeeNumber')
CREATE INDEX IX_EmployeeMaster_EmployeeNumber ON dbo.EmployeeMaster (EmployeeNumber)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeMaster_WebAccount')
CREATE INDEX IX_EmployeeMaster_WebAccount ON dbo.EmployeeMaster (WebAccount)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeMaster_InternetSMTPEmail')
CREATE INDEX IX_EmployeeMaster_InternetSMTPEmail ON dbo.EmployeeMaster (InternetSMTPEmail)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeMaster_hotdate')
CREATE INDEX IX_EmployeeMaster_hotdate ON dbo.EmployeeMaster (hotdate)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeMaster_Phone')
CREATE INDEX IX_EmployeeMaster_Phone ON dbo.EmployeeMaster (Phone)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeMaster_MobilePhone')
CREATE INDEX IX_EmployeeMaster_MobilePhone ON dbo.EmployeeMaster (MobilePhone)
GO
