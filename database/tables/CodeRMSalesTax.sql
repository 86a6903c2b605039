-- Sales taxes.
IF OBJECT_ID('dbo.CodeRMSalesTax', 'U') IS NULL
CREATE TABLE dbo.CodeRMSalesTax (
    Code                 nvarchar(15) NOT NULL,
    Description          nvarchar(60) NULL,
    IsDefault            bit NOT NULL DEFAULT 0,
    Calculation          char(1) NULL DEFAULT 'P',
    PercentRate          decimal(9,4) NULL DEFAULT 0,
    sales_tax_account    int NULL,
    sales_tax_subaccount int NULL,
    IsJexOnly            bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeRMSalesTax PRIMARY KEY (Code)
)
GO
