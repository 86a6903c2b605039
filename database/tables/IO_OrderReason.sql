-- Why a customer needs people.
IF OBJECT_ID('dbo.IO_OrderReason', 'U') IS NULL
CREATE TABLE dbo.IO_OrderReason (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_OrderReason PRIMARY KEY (Code)
)
GO
