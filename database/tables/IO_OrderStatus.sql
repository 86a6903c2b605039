-- Statuses of orders.
IF OBJECT_ID('dbo.IO_OrderStatus', 'U') IS NULL
CREATE TABLE dbo.IO_OrderStatus (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_OrderStatus PRIMARY KEY (Code)
)
GO
