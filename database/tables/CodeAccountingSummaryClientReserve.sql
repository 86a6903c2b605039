-- Lines of the accounting summary: 1 to 11 are fixed, clients choose from 20 on, lines made by users begin at 100.
IF OBJECT_ID('dbo.CodeAccountingSummaryClientReserve', 'U') IS NULL
CREATE TABLE dbo.CodeAccountingSummaryClientReserve (
    Code        int NOT NULL,
    Description nvarchar(50) NULL,
    account     int NULL,
    IsReserve   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeAccountingSummaryClientReserve PRIMARY KEY (Code)
)
GO
