-- Kinds of earnings.
IF OBJECT_ID('dbo.CodeEarningsType', 'U') IS NULL
CREATE TABLE dbo.CodeEarningsType (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeEarningsType PRIMARY KEY (Code)
)
GO
