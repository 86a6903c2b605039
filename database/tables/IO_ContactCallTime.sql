-- When a contact is best called.
IF OBJECT_ID('dbo.IO_ContactCallTime', 'U') IS NULL
CREATE TABLE dbo.IO_ContactCallTime (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_ContactCallTime PRIMARY KEY (Code)
)
GO
