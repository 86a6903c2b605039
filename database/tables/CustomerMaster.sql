-- Customers.
IF OBJECT_ID('dbo.CustomerMaster', 'U') IS NULL
CREATE TABLE dbo.CustomerMaster (
    Customer_ID             char(8) NOT NULL,
    Customer_Name           varchar(60) NULL,
    Legal_Name              varchar(50) NULL,
    InternetSMTPEmail       varchar(100) NULL,
    Business_Entity         varchar(10) NULL,
    Year_Established        varchar(4) NULL,
    Workforce_Size          varchar(10) NULL,
    Industry_Code           varchar(10) NULL,
    email_2                 varchar(100) NULL,
    InternetHTTPWeb         varchar(200) NULL,
    Source                  varchar(10) NULL,
    sourceDate              datetime NULL,
    Sourcecomment           varchar(50) NULL,
    UserDefined1            varchar(50) NULL,
    UserDefined2            varchar(50) NULL,
    UserDefined3            varchar(50) NULL,
    UserDefined4            varchar(100) NULL,
    UserDefined5            varchar(100) NULL,
    UserDefined4Label       varchar(16) NULL,
    UserDefined5Label       varchar(16) NULL,
    DoNotService            bit NOT NULL DEFAULT 0,
    ActualSalesVolume       varchar(50) NULL,
    Primary_SIC_Description varchar(50) NULL,
    ZozuDudidId             int NULL DEFAULT 0,
    Branch_ID               varchar(8) NULL,
    CreateDatetime          datetime NOT NULL DEFAULT GETDATE(),
    CreateUser              varchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    ModifyDatetime          datetime NOT NULL DEFAULT GETDATE(),
    ModifyUser              varchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    CONSTRAINT PK_CustomerMaster PRIMARY KEY (Customer_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_CustomerMaster_Customer_Name')
CREATE INDEX IX_CustomerMaster_Customer_Name ON dbo.CustomerMaster (Customer_Name)
GO
