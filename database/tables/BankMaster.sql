-- Banks by routing number.
IF OBJECT_ID('dbo.BankMaster', 'U') IS NULL
CREATE TABLE dbo.BankMaster (
    Bank_RTN       nvarchar(9) NOT NULL,
    Bank_Name      nvarchar(50) NULL,
    Creation       nvarchar(50) NULL DEFAULT (CONVERT(nvarchar(19), GETDATE(), 120) + SPACE(1) + LEFT(SYSTEM_USER, 30)),
    Address1       nvarchar(50) NULL,
    Address2       nvarchar(50) NULL,
    PostalCode     nvarchar(10) NULL,
    PostalCodePlus nvarchar(4) NULL,
    GeoLocationKey int NULL DEFAULT 0,
    Phone          nvarchar(20) NULL,
    Facsimile      nvarchar(20) NULL,
    CONSTRAINT PK_BankMaster PRIMARY KEY (Bank_RTN)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_BankMaster_Bank_Name')
CREATE INDEX IX_BankMaster_Bank_Name ON dbo.BankMaster (Bank_Name)
GO
