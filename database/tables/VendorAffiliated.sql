-- Vendors: subcontractors, payees of deductions, suppliers.
IF OBJECT_ID('dbo.VendorAffiliated', 'U') IS NULL
CREATE TABLE dbo.VendorAffiliated (
    Vendor_ID                 char(8) NOT NULL,
    Vendor_Name               nvarchar(60) NULL,
    address_id                int NULL,
    Contact_Name              nvarchar(50) NULL,
    Address1                  nvarchar(50) NULL,
    Address2                  nvarchar(50) NULL,
    city                      nvarchar(50) NULL,
    statecode                 nvarchar(4) NULL,
    postalcode                nvarchar(10) NULL,
    PostalCodePlus            nvarchar(4) NULL,
    Country                   nvarchar(10) NULL,
    GeoLocationKey            int NULL DEFAULT 0,
    InternetSMTPEmail         nvarchar(100) NULL,
    Federal_ID                nvarchar(20) NULL,
    InternetHTTPWeb           nvarchar(200) NULL,
    Phone                     nvarchar(20) NULL,
    Facsimile                 nvarchar(20) NULL,
    ACH_ChildSupportOnly      bit NOT NULL DEFAULT 0,
    branch_id                 nvarchar(8) NULL,
    Classification            nvarchar(10) NULL,
    Email_Address_1           nvarchar(100) NULL,
    Email_Address_2           nvarchar(100) NULL,
    Email_address_Label_1     nvarchar(15) NULL,
    Email_address_Label_2     nvarchar(15) NULL,
    UserDefined1              nvarchar(50) NULL,
    UserDefined2              nvarchar(50) NULL,
    UserDefined3              nvarchar(50) NULL,
    AccountNumber             nvarchar(30) NULL,
    Active                    bit NOT NULL DEFAULT 1,
    is_visible_pr_deduction   bit NOT NULL DEFAULT 0,
    IsThirdParty              bit NOT NULL DEFAULT 0,
    discount_terms            nvarchar(10) NULL,
    on_hold                   bit NOT NULL DEFAULT 0,
    default_category          int NULL DEFAULT 0,
    credit_limit              money NULL DEFAULT 0,
    default_checkbook_id      nvarchar(20) NULL,
    tax_type                  nvarchar(10) NULL,
    special_comments          nvarchar(254) NULL,
    is_one_check_per_invoice  bit NOT NULL DEFAULT 0,
    ACH_Activated             bit NOT NULL DEFAULT 0,
    ACH_Prenote               bit NOT NULL DEFAULT 0,
    ACH_BankRTN               nvarchar(9) NULL,
    ACH_AccountNumber         nvarchar(17) NULL,
    ACH_BankAccountType       char(1) NULL DEFAULT 'C',
    ACH_ChildSupportOnly_Code nvarchar(22) NULL,
    notes                     nvarchar(max) NULL,
    is_hidden                 bit NOT NULL DEFAULT 0,
    CreateDatetime            datetime NOT NULL DEFAULT GETDATE(),
    CreateUser                nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    ModifyDatetime            datetime NOT NULL DEFAULT GETDATE(),
    ModifyUser                nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    ACH_PrenoteBatchKey       int NULL, -- the bank file that tries the account out
    CONSTRAINT PK_VendorAffiliated PRIMARY KEY (Vendor_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_VendorAffiliated_Vendor_Name')
CREATE INDEX IX_VendorAffiliated_Vendor_Name ON dbo.VendorAffiliated (Vendor_Name)
GO
-- Only by DELETE_VENDOR, which asks for the right.
DENY DELETE ON dbo.VendorAffiliated TO KORVEL_USER
GO
