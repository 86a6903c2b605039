-- Bank files that were made: their key stands on the payments that they carry.
IF OBJECT_ID('dbo.ACH_FILE', 'U') IS NULL
CREATE TABLE dbo.ACH_FILE (
    ACHBatchKey  int NOT NULL,
    PayType      int NOT NULL,
    CheckbookKey nvarchar(20) NOT NULL,
    FundsDate    datetime NOT NULL,
    CreateDate   datetime NOT NULL DEFAULT GETDATE(),
    CreateUser   nvarchar(36) NULL,
    CONSTRAINT PK_ACH_FILE PRIMARY KEY (ACHBatchKey)
)
GO
