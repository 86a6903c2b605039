-- Divisions of customers: the places that order people.
IF OBJECT_ID('dbo.DivisionMaster', 'U') IS NULL
CREATE TABLE dbo.DivisionMaster (
    Division_ID              char(8) NOT NULL,
    Customer_ID              char(8) NULL,
    Branch_ID                varchar(8) NULL,
    Division_Name            varchar(50) NULL,
    InternetSMTPEmail        varchar(100) NULL,
    Address1                 varchar(50) NULL,
    Address2                 varchar(50) NULL,
    City                     varchar(50) NULL,
    StateCode                varchar(4) NULL,
    PostalCode               varchar(10) NULL,
    PostalCodePlus           varchar(4) NULL,
    County                   varchar(10) NULL,
    Country                  varchar(10) NULL,
    GeoLocationKey           int NULL DEFAULT 0,
    User_Service             varchar(36) NULL,
    User_Sales               varchar(36) NULL,
    Sales_Level              varchar(10) NULL,
    Phone                    varchar(20) NULL,
    Facsimile                varchar(20) NULL,
    email_2                  varchar(100) NULL,
    InternetHTTPWeb          varchar(200) NULL,
    Email_Address_1          varchar(100) NULL,
    Email_Address_2          varchar(100) NULL,
    EMAIL_Address_Label_1    varchar(15) NULL,
    EMAIL_Address_Label_2    varchar(15) NULL,
    User_Defined_1           varchar(50) NULL,
    User_Defined_2           varchar(50) NULL,
    User_Defined_3           varchar(50) NULL,
    BillingProfileKey        char(8) NULL,
    StateTaxCode             varchar(4) NULL,
    LocalTaxCode             varchar(20) NULL,
    pa_psd_code              varchar(10) NULL,
    DefaultCommissionPlan    varchar(10) NULL,
    Industry_Code            varchar(10) NULL,
    alert_message            varchar(254) NULL,
    pipeline_stage           varchar(10) NULL DEFAULT 'NEW',
    pipeline_probability     int NULL DEFAULT 10,
    is_hidden                bit NOT NULL DEFAULT 0,
    ZozuDudidUUID            int NULL,
    GNIS                     varchar(255) NULL,
    GNIS_Work_Munic          varchar(255) NULL,
    GNIS_Work_School         varchar(255) NULL,
    VMS_Perm_Def_BillingCode varchar(10) NULL,
    VMS_Temp_Def_BillingCode varchar(10) NULL,
    CreateDatetime           datetime NOT NULL DEFAULT GETDATE(),
    CreateUser               varchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    ModifyDatetime           datetime NOT NULL DEFAULT GETDATE(),
    ModifyUser               varchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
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
