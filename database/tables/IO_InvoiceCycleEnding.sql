-- On which day a billing cycle ends.
IF OBJECT_ID('dbo.IO_InvoiceCycleEnding', 'U') IS NULL
CREATE TABLE dbo.IO_InvoiceCycleEnding (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_InvoiceCycleEnding PRIMARY KEY (Code)
)
GO
