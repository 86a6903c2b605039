-- Customers.
IF OBJECT_ID('dbo.CustomerMaster', 'U') IS NULL
CREATE TABLE dbo.CustomerMaster (
    Customer_ID             char(8) NOT NULL,
    Customer_Name           nvarchar(60) NULL,
    Legal_Name              nvarchar(50) NULL,
    InternetSMTPEmail       nvarchar(100) NULL,
    Business_Entity         nvarchar(10) NULL,
    Year_Established        nvarchar(4) NULL,
    Workforce_Size          nvarchar(10) NULL,
    Industry_Code           nvarchar(10) NULL,
    email_2                 nvarchar(100) NULL,
    InternetHTTPWeb         nvarchar(200) NULL,
    Source                  nvarchar(10) NULL,
    sourceDate              datetime NULL,
    Sourcecomment           nvarchar(50) NULL,
    UserDefined1            nvarchar(50) NULL,
    UserDefined2            nvarchar(50) NULL,
    UserDefined3            nvarchar(50) NULL,
    UserDefined4            nvarchar(100) NULL,
    UserDefined5            nvarchar(100) NULL,
    UserDefined4Label       nvarchar(16) NULL,
    UserDefined5Label       nvarchar(16) NULL,
    DoNotService            bit NOT NULL DEFAULT 0,
    ActualSalesVolume       nvarchar(50) NULL,
    Primary_SIC_Description nvarchar(50) NULL,
    ZozuDudidId             int NULL DEFAULT 0,
    Branch_ID               nvarchar(8) NULL,
    CreateDatetime          datetime NOT NULL DEFAULT GETDATE(),
    CreateUser              nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    ModifyDatetime          datetime NOT NULL DEFAULT GETDATE(),
    ModifyUser              nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    CONSTRAINT PK_CustomerMaster PRIMARY KEY (Customer_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_CustomerMaster_Customer_Name')
CREATE INDEX IX_CustomerMaster_Customer_Name ON dbo.CustomerMaster (Customer_Name)
GO
