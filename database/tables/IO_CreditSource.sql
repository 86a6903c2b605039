-- Where credit information comes from.
IF OBJECT_ID('dbo.IO_CreditSource', 'U') IS NULL
CREATE TABLE dbo.IO_CreditSource (
    Literal   nvarchar(50) NOT NULL,
    IsDefault bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_CreditSource PRIMARY KEY (Literal)
)
GO
