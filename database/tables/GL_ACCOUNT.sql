-- Accounts of the ledger.
IF OBJECT_ID('dbo.GL_ACCOUNT', 'U') IS NULL
CREATE TABLE dbo.GL_ACCOUNT (
    Account      int NOT NULL,
    Description  nvarchar(50) NULL,
    Category     int NULL,
    balance_type nvarchar(2) NULL,
    Active       bit NOT NULL DEFAULT 1,
    CONSTRAINT PK_GL_ACCOUNT PRIMARY KEY (Account)
)
GO
