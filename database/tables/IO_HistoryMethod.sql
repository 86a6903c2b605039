-- How somebody was reached.
IF OBJECT_ID('dbo.IO_HistoryMethod', 'U') IS NULL
CREATE TABLE dbo.IO_HistoryMethod (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_HistoryMethod PRIMARY KEY (Code)
)
GO
