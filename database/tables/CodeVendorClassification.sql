-- Kinds of vendors, each with its payables account.
IF OBJECT_ID('dbo.CodeVendorClassification', 'U') IS NULL
CREATE TABLE dbo.CodeVendorClassification (
    Code        nvarchar(10) NOT NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    Description nvarchar(50) NULL,
    Account     int NULL,
    Subaccount  int NULL,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeVendorClassification PRIMARY KEY (Code)
)
GO
