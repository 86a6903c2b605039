-- Licences and certificates. A longer code is a finer one.
IF OBJECT_ID('dbo.IO_Credential', 'U') IS NULL
CREATE TABLE dbo.IO_Credential (
    Code                       nvarchar(9) NOT NULL,
    Description                nvarchar(254) NULL,
    IsIssueDateRequired        bit NOT NULL DEFAULT 0,
    IsExpirationDateRequired   bit NOT NULL DEFAULT 0,
    DefaultRestrictAssignment  bit NOT NULL DEFAULT 0,
    DefaultAlertUponExpiration bit NOT NULL DEFAULT 0,
    DefaultAlertDays           int NULL DEFAULT 0,
    DefaultUserToAlert         nvarchar(36) NULL,
    IsDefault                  bit NOT NULL DEFAULT 0,
    IsJexOnly                  bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_Credential PRIMARY KEY (Code)
)
GO
