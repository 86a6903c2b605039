-- Weights that can be lifted.
IF OBJECT_ID('dbo.IO_Weight', 'U') IS NULL
CREATE TABLE dbo.IO_Weight (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_Weight PRIMARY KEY (Code)
)
GO
