-- Credit statuses of customers.
IF OBJECT_ID('dbo.IO_CreditStatus', 'U') IS NULL
CREATE TABLE dbo.IO_CreditStatus (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_CreditStatus PRIMARY KEY (Code)
)
GO
