-- How often a contact is planned to be called.
IF OBJECT_ID('dbo.IO_ContactAutoPlan', 'U') IS NULL
CREATE TABLE dbo.IO_ContactAutoPlan (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_ContactAutoPlan PRIMARY KEY (Code)
)
GO
