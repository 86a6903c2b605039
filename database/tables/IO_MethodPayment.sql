-- How a customer pays.
IF OBJECT_ID('dbo.IO_MethodPayment', 'U') IS NULL
CREATE TABLE dbo.IO_MethodPayment (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_MethodPayment PRIMARY KEY (Code)
)
GO
