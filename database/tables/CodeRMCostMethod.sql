-- How billing costs are spread.
IF OBJECT_ID('dbo.CodeRMCostMethod', 'U') IS NULL
CREATE TABLE dbo.CodeRMCostMethod (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeRMCostMethod PRIMARY KEY (Code)
)
GO
