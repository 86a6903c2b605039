-- How often a customer is billed.
IF OBJECT_ID('dbo.IO_InvoiceCycle', 'U') IS NULL
CREATE TABLE dbo.IO_InvoiceCycle (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_InvoiceCycle PRIMARY KEY (Code)
)
GO
