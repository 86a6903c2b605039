-- Kinds of bank accounts.
IF OBJECT_ID('dbo.IO_BankAccountType', 'U') IS NULL
CREATE TABLE dbo.IO_BankAccountType (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_BankAccountType PRIMARY KEY (Code)
)
GO
