-- Kinds of orders.
IF OBJECT_ID('dbo.CodeOrderType', 'U') IS NULL
CREATE TABLE dbo.CodeOrderType (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeOrderType PRIMARY KEY (Code)
)
GO
