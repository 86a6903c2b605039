-- Steps of a timecard batch. The program compares the descriptions.
IF OBJECT_ID('dbo.CodeAIMTransferStatus', 'U') IS NULL
CREATE TABLE dbo.CodeAIMTransferStatus (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(50) NULL,
    IsJexOnly   bit NOT NULL DEFAULT 1,
    IsDefault   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeAIMTransferStatus PRIMARY KEY (Code)
)
GO
