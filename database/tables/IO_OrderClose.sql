-- Why an order was closed.
IF OBJECT_ID('dbo.IO_OrderClose', 'U') IS NULL
CREATE TABLE dbo.IO_OrderClose (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_OrderClose PRIMARY KEY (Code)
)
GO
