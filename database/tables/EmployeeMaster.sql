-- Employees and applicants. The counts of assignments are kept by the trigger on OrderAssignment.
IF OBJECT_ID('dbo.EmployeeMaster', 'U') IS NULL
CREATE TABLE dbo.EmployeeMaster (
    Employee_ID                        char(8) NOT NULL,
    EmployeeNumber                     int NULL,
    Status                             nvarchar(10) NULL DEFAULT '1',
    branch_id                          nvarchar(8) NULL,
    Salutation                         nvarchar(20) NULL,
    First_Name                         nvarchar(50) NULL,
    Middle_Name                        nvarchar(50) NULL,
    Last_Name                          nvarchar(50) NULL,
    NickName                           nvarchar(50) NULL,
    Classification                     nvarchar(10) NULL,
    service_area                       nvarchar(50) NULL,
    Specialty                          nvarchar(50) NULL,
    Address1                           nvarchar(50) NULL,
    Address2                           nvarchar(50) NULL,
    City                               nvarchar(50) NULL,
    StateCode                          nvarchar(4) NULL,
    PostalCode                         nvarchar(10) NULL,
    PostalCodePlus                     nvarchar(4) NULL,
    County                             nvarchar(10) NULL,
    Country                            nvarchar(10) NULL,
    GeoLocationKey                     int NULL DEFAULT 0,
    Phone                              nvarchar(20) NULL,
    Phone2                             nvarchar(20) NULL,
    Phone2Label                        nvarchar(15) NULL,
    Phone3                             nvarchar(20) NULL,
    Phone3Label                        nvarchar(15) NULL,
    MobilePhone                        nvarchar(20) NULL,
    SMSCarrier                         nvarchar(10) NULL,
    Facsimile                          nvarchar(20) NULL,
    InternetSMTPEmail                  nvarchar(100) NULL,
    email_2                            nvarchar(100) NULL,
    InternetHTTPWeb                    nvarchar(200) NULL,
    InternetHTTPWeb2                   nvarchar(200) NULL,
    ResidenceAddress1                  nvarchar(50) NULL,
    ResidenceAddress2                  nvarchar(50) NULL,
    ResidenceCity                      nvarchar(50) NULL,
    ResidenceStateCode                 nvarchar(4) NULL,
    ResidencePostalCode                nvarchar(10) NULL,
    ResidencePostalCodePlus            nvarchar(4) NULL,
    ResidenceCounty                    nvarchar(10) NULL,
    ResidenceCountry                   nvarchar(10) NULL,
    ResidenceGeoLocationKey            int NULL DEFAULT 0,
    UserOwner                          nvarchar(36) NULL,
    WebRegistrationCode                nvarchar(30) NULL,
    PlacementTemporary                 bit NOT NULL DEFAULT 0,
    PlacementContract                  bit NOT NULL DEFAULT 0,
    PlacementTemporaryToHire           bit NOT NULL DEFAULT 0,
    PlacementOther                     bit NOT NULL DEFAULT 0,
    PlacementCareer                    bit NOT NULL DEFAULT 0,
    PlacementComment                   nvarchar(50) NULL,
    Source                             nvarchar(10) NULL,
    Sourcecomment                      nvarchar(50) NULL,
    sourceDate                         datetime NULL,
    InternetPassword                   nvarchar(30) NULL,
    UserDefined1                       nvarchar(50) NULL,
    UserDefined2                       nvarchar(50) NULL,
    UserDefined3                       nvarchar(50) NULL,
    UserDefined4                       nvarchar(100) NULL,
    userdefined5                       nvarchar(100) NULL,
    UserDefined4Label                  nvarchar(17) NULL,
    UserDefined5Label                  nvarchar(17) NULL,
    alert_message                      nvarchar(255) NULL,
    EmergencyContact_First_Name        nvarchar(50) NULL,
    EmergencyContact_Last_Name         nvarchar(50) NULL,
    EmergencyContact_Address1          nvarchar(50) NULL,
    EmergencyContact_Address2          nvarchar(50) NULL,
    EmergencyContact_PostalCode        nvarchar(10) NULL,
    EmergencyContact_PostalCodePlus    nvarchar(4) NULL,
    EmergencyContact_GeoLocationKey    int NULL DEFAULT 0,
    EmergencyContact_PhoneWork         nvarchar(20) NULL,
    EmergencyContact_PhoneEvening      nvarchar(20) NULL,
    EmergencyContact_PhoneDaytime      nvarchar(20) NULL,
    EmergencyContact_Relationship      nvarchar(254) NULL,
    EmergencyContact_Email             nvarchar(100) NULL,
    Assignment_Active_Count            int NOT NULL DEFAULT 0,
    Assignment_Active_SoftBooked_Count int NOT NULL DEFAULT 0,
    CALC_Estimated_End                 datetime NULL,
    WebAccount                         nvarchar(100) NULL,
    hotdate                            datetime NULL,
    hotcomment                         nvarchar(254) NULL,
    IsManageTimecard                   bit NOT NULL DEFAULT 0,
    IsManageExpenses                   bit NOT NULL DEFAULT 0,
    IsManageBio                        bit NOT NULL DEFAULT 0,
    IsManageSkills                     bit NOT NULL DEFAULT 0,
    IsManageCalendar                   bit NOT NULL DEFAULT 0,
    IsManageSchedule                   bit NOT NULL DEFAULT 0,
    ApprovalPending                    datetime NULL,
    ApprovalPendingType                nvarchar(30) NULL,
    PERSON_ID                          char(8) NULL,
    ZozuDudidId                        int NULL DEFAULT 0,
    DynamicsKey                        nvarchar(20) NULL,
    HoursAvailable                     decimal(9,2) NOT NULL DEFAULT 0,
    Assignment_Total_Count             int NOT NULL DEFAULT 0,
    CreateDatetime                     datetime NOT NULL DEFAULT GETDATE(),
    CreateUser                         nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    ModifyDatetime                     datetime NOT NULL DEFAULT GETDATE(),
    ModifyUser                         nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    CONSTRAINT PK_EmployeeMaster PRIMARY KEY (Employee_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeMaster_Name')
CREATE INDEX IX_EmployeeMaster_Name ON dbo.EmployeeMaster (Last_Name, First_Name, Employee_ID)
GO
IF EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeMaster_Last_Name') DROP INDEX IX_EmployeeMaster_Last_Name ON dbo.EmployeeMaster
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
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeMaster_CreateDatetime')
CREATE INDEX IX_EmployeeMaster_CreateDatetime ON dbo.EmployeeMaster (CreateDatetime)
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
-- Every user's program asks now and then what waits for approval: it need not read the whole table.
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EmployeeMaster_ApprovalPending')
CREATE INDEX IX_EmployeeMaster_ApprovalPending ON dbo.EmployeeMaster (Employee_ID, ApprovalPending, ApprovalPendingType)
GO
DENY SELECT ON dbo.EmployeeMaster (InternetPassword) TO KORVEL_NOPIN
GO
