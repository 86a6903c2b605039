-- The lines 4 to 9 of a client's own accounting summary; 0 keeps the common line.
IF OBJECT_ID('dbo.AccountingSummaryClientReserve', 'U') IS NULL
CREATE TABLE dbo.AccountingSummaryClientReserve (
    Corporation int NOT NULL,
    Department  int NOT NULL,
    Line4       int NULL,
    Line5       int NULL,
    Line6       int NULL,
    Line7       int NULL,
    Line8       int NULL,
    Line9       int NULL,
    CONSTRAINT PK_AccountingSummaryClientReserve PRIMARY KEY (Corporation, Department)
)
GO
