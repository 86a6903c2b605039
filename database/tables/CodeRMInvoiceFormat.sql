-- Layouts of invoices.
IF OBJECT_ID('dbo.CodeRMInvoiceFormat', 'U') IS NULL
CREATE TABLE dbo.CodeRMInvoiceFormat (
    Code            varchar(10) NOT NULL,
    Description     varchar(60) NULL,
    CrystalRPT      varchar(50) NULL,
    FormDescription varchar(50) NULL,
    IsDefault       bit NOT NULL DEFAULT 0,
    IsJexOnly       bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeRMInvoiceFormat PRIMARY KEY (Code)
)
GO
