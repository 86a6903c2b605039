-- Occupations of the official statistics. A longer code is a finer one.
IF OBJECT_ID('dbo.IO_SOCCode', 'U') IS NULL
CREATE TABLE dbo.IO_SOCCode (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(254) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_SOCCode PRIMARY KEY (Code)
)
GO
