-- Divisions of customers: the places that order people.
IF OBJECT_ID('dbo.DivisionMaster', 'U') IS NULL
CREATE TABLE dbo.DivisionMaster (
    Division_ID              char(8) NOT NULL,
    Customer_ID              char(8) NULL,
    Branch_ID                nvarchar(8) NULL,
    Division_Name            nvarchar(50) NULL,
    InternetSMTPEmail        nvarchar(100) NULL,
    Address1                 nvarchar(50) NULL,
    Address2                 nvarchar(50) NULL,
    City                     nvarchar(50) NULL,
    StateCode                nvarchar(4) NULL,
    PostalCode               nvarchar(10) NULL,
    PostalCodePlus           nvarchar(4) NULL,
    County                   nvarchar(10) NULL,
    Country                  nvarchar(10) NULL,
    GeoLocationKey           int NULL DEFAULT 0,
    User_Service             nvarchar(36) NULL,
    User_Sales               nvarchar(36) NULL,
    Sales_Level              nvarchar(10) NULL,
    Phone                    nvarchar(20) NULL,
    Facsimile                nvarchar(20) NULL,
    email_2                  nvarchar(100) NULL,
    InternetHTTPWeb          nvarchar(200) NULL,
    Email_Address_1          nvarchar(100) NULL,
    Email_Address_2          nvarchar(100) NULL,
    EMAIL_Address_Label_1    nvarchar(15) NULL,
    EMAIL_Address_Label_2    nvarchar(15) NULL,
    User_Defined_1           nvarchar(50) NULL,
    User_Defined_2           nvarchar(50) NULL,
    User_Defined_3           nvarchar(50) NULL,
    BillingProfileKey        char(8) NULL,
    StateTaxCode             nvarchar(4) NULL,
    LocalTaxCode             nvarchar(20) NULL,
    pa_psd_code              nvarchar(10) NULL,
    DefaultCommissionPlan    nvarchar(10) NULL,
    Industry_Code            nvarchar(10) NULL,
    alert_message            nvarchar(254) NULL,
    pipeline_stage           nvarchar(10) NULL DEFAULT 'NEW',
    pipeline_probability     int NULL DEFAULT 10,
    is_hidden                bit NOT NULL DEFAULT 0,
    ZozuDudidUUID            int NULL,
    GNIS                     nvarchar(255) NULL,
    GNIS_Work_Munic          nvarchar(255) NULL,
    GNIS_Work_School         nvarchar(255) NULL,
    VMS_Perm_Def_BillingCode nvarchar(10) NULL,
    VMS_Temp_Def_BillingCode nvarchar(10) NULL,
    CreateDatetime           datetime NOT NULL DEFAULT GETDATE(),
    CreateUser               nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    ModifyDatetime           datetime NOT NULL DEFAULT GETDATE(),
    ModifyUser               nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    CONSTRAINT PK_DivisionMaster PRIMARY KEY (Division_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_DivisionMaster_Customer_ID')
CREATE INDEX IX_DivisionMaster_Customer_ID ON dbo.DivisionMaster (Customer_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_DivisionMaster_Branch_ID')
CREATE INDEX IX_DivisionMaster_Branch_ID ON dbo.DivisionMaster (Branch_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_DivisionMaster_Division_Name')
CREATE INDEX IX_DivisionMaster_Division_Name ON dbo.DivisionMaster (Division_Name)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_DivisionMaster_BillingProfileKey')
CREATE INDEX IX_DivisionMaster_BillingProfileKey ON dbo.DivisionMaster (BillingProfileKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_DivisionMaster_Phone')
CREATE INDEX IX_DivisionMaster_Phone ON dbo.DivisionMaster (Phone)
GO
