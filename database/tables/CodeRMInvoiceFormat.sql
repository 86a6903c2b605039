-- Layouts of invoices.
IF OBJECT_ID('dbo.CodeRMInvoiceFormat', 'U') IS NULL
CREATE TABLE dbo.CodeRMInvoiceFormat (
    Code            nvarchar(10) NOT NULL,
    Description     nvarchar(60) NULL,
    CrystalRPT      nvarchar(50) NULL,
    FormDescription nvarchar(50) NULL,
    IsDefault       bit NOT NULL DEFAULT 0,
    IsJexOnly       bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeRMInvoiceFormat PRIMARY KEY (Code)
)
GO
