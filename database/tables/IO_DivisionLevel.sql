-- How much a division buys.
IF OBJECT_ID('dbo.IO_DivisionLevel', 'U') IS NULL
CREATE TABLE dbo.IO_DivisionLevel (
    Code                nvarchar(10) NOT NULL,
    Description         nvarchar(60) NULL,
    IsDefault           bit NOT NULL DEFAULT 0,
    Upper_Bound         money NULL DEFAULT 0,
    Auto_Planning_Count int NULL DEFAULT 0,
    IsJexOnly           bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_DivisionLevel PRIMARY KEY (Code)
)
GO
