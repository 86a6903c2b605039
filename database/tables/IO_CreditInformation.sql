-- Kinds of credit information.
IF OBJECT_ID('dbo.IO_CreditInformation', 'U') IS NULL
CREATE TABLE dbo.IO_CreditInformation (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_CreditInformation PRIMARY KEY (Code)
)
GO
