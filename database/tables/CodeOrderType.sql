-- Kinds of orders.
IF OBJECT_ID('dbo.CodeOrderType', 'U') IS NULL
CREATE TABLE dbo.CodeOrderType (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeOrderType PRIMARY KEY (Code)
)
GO
