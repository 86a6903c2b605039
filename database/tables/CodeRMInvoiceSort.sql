-- Orders of invoice lines.
IF OBJECT_ID('dbo.CodeRMInvoiceSort', 'U') IS NULL
CREATE TABLE dbo.CodeRMInvoiceSort (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeRMInvoiceSort PRIMARY KEY (Code)
)
GO
