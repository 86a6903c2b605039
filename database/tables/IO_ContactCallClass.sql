-- Kinds of sales calls.
IF OBJECT_ID('dbo.IO_ContactCallClass', 'U') IS NULL
CREATE TABLE dbo.IO_ContactCallClass (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_ContactCallClass PRIMARY KEY (Code)
)
GO
