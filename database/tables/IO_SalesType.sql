-- Kinds of sales.
IF OBJECT_ID('dbo.IO_SalesType', 'U') IS NULL
CREATE TABLE dbo.IO_SalesType (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    type        nvarchar(10) NULL,
    CONSTRAINT PK_IO_SalesType PRIMARY KEY (Code)
)
GO
