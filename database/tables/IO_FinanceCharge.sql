-- Kinds of finance charges.
IF OBJECT_ID('dbo.IO_FinanceCharge', 'U') IS NULL
CREATE TABLE dbo.IO_FinanceCharge (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_FinanceCharge PRIMARY KEY (Code)
)
GO
