-- Statuses of orders.
IF OBJECT_ID('dbo.IO_OrderStatus', 'U') IS NULL
CREATE TABLE dbo.IO_OrderStatus (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_OrderStatus PRIMARY KEY (Code)
)
GO
