-- How invoices are handled.
IF OBJECT_ID('dbo.CodeRMInvoiceHandling', 'U') IS NULL
CREATE TABLE dbo.CodeRMInvoiceHandling (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeRMInvoiceHandling PRIMARY KEY (Code)
)
GO
